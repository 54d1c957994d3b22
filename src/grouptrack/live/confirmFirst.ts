import { logError } from '#/core/diagnostics/log';
import { langStore } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { t } from '#/i18n/t';
import { showAlert } from '#/platform/view/alert';

/** Each has a title, a body and a button in the catalog. */
type Action = 'group_delete' | 'clear_ended' | 'finalise' | 'leave' | 'kick';

interface Question {
  /** For the placeholders of the body. */
  values?: Record<string, string>;
  /** A failure of the job is logged under it. */
  logType: string;
}

/** Asks before something is given up. */
export function confirmFirst(action: Action, { values = {}, logType }: Question, job: () => Promise<unknown>): void {
  const lang = langStore.get();
  showAlert(t(lang, `grouptrack.${action}_title`), fill(t(lang, `grouptrack.${action}_body`), values), [
    { text: t(lang, 'common.cancel'), style: 'cancel' },
    {
      text: t(lang, `grouptrack.${action}`),
      style: 'destructive',
      onPress: () => void job().catch((error) => logError(logType, error)),
    },
  ]);
}
