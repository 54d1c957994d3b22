import { useCallback, useRef, useState } from 'react';
import { logError } from '#/core/diagnostics/log';
import { langStore } from '#/i18n/current';
import { EXTRA_WORDS } from '#/i18n/extraWords';
import { t } from '#/i18n/t';
import { isDiskFull } from '#/platform/storage/diskFull';
import { showAlert } from '#/platform/view/alert';

/** Runs one job at a time: what is asked for while one runs is ignored, even before the screen has drawn again. */
export function useOneAtATime(): [busy: boolean, run: (job: () => unknown) => Promise<void>] {
  const running = useRef(false);
  const [busy, setBusy] = useState(false);
  const run = useCallback(async (job: () => unknown) => {
    if (running.current) return;
    running.current = true;
    setBusy(true);
    try {
      await job();
    } finally {
      running.current = false;
      setBusy(false);
    }
  }, []);
  return [busy, run];
}

/** `onRead` runs however the message is closed. */
export function tellOfFailure(error?: unknown, onRead?: () => void): void {
  const lang = langStore.get();
  showAlert(isDiskFull(error) ? EXTRA_WORDS[lang].diskFull : t(lang, 'common.crash_title'), undefined, [
    { text: t(lang, 'common.ok'), style: 'cancel', onPress: onRead },
  ]);
}

/** For presses that change stored data. A failure is logged under `type`, and the user is told. */
export function useWriting(type: string): [busy: boolean, write: (job: () => unknown) => Promise<void>] {
  const [busy, run] = useOneAtATime();
  const write = (job: () => unknown) =>
    run(job).catch((error) => {
      logError(type, error);
      tellOfFailure(error);
    });
  return [busy, write];
}
