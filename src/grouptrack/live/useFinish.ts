import { useCallback, useEffect, useRef, useState } from 'react';
import { logError } from '#/core/diagnostics/log';
import type { ActiveGroup } from '#/grouptrack/session/activeGroup';
import { end } from '#/grouptrack/session/manager';
import type { RecorderStats } from '#/grouptrack/tracks/recorder';
import { nowSec } from '#/grouptrack/tracks/time';
import { langStore } from '#/i18n/current';
import { t } from '#/i18n/t';
import { showAlert } from '#/platform/view/alert';
import { reportSession } from './telemetry';

/** Ends the group on this phone, once: when the user leaves, or has read that it is over for them. */
export function useFinish({ role, feed }: ActiveGroup, stats: RecorderStats) {
  const [startedAt] = useState(nowSec);
  const [leaving, setLeaving] = useState(false);
  const finishing = useRef(false);
  // A dialog's button acts long after it was drawn.
  const latestStats = useRef(stats);
  useEffect(() => {
    latestStats.current = stats;
  }, [stats]);

  const finish = useCallback(async () => {
    if (finishing.current) return;
    finishing.current = true;
    setLeaving(true);
    const { members, groupRecording, connected } = feed.snapshot();
    const { selfDistanceM: distanceM, points, recording } = latestStats.current;
    const durationSec = nowSec() - startedAt;
    reportSession({
      role,
      durationSec,
      peers: members.length,
      distanceM,
      points,
      recording,
      groupRecording,
      connected,
    });
    await end().catch((error) => logError('grouptrack.end', error));
  }, [role, feed, startedAt]);

  const told = useRef(false);
  useEffect(
    () =>
      feed.subscribe(({ status }) => {
        // Leaving closes the feed too, and then it was not the owner who ended the group.
        if ((status !== 'kicked' && status !== 'closed') || told.current || finishing.current) return;
        told.current = true;
        const lang = langStore.get();
        showAlert(t(lang, `grouptrack.${status}_title`), t(lang, `grouptrack.${status}_body`), [
          { text: t(lang, 'common.ok'), style: 'cancel', onPress: finish },
        ]);
      }),
    [feed, finish],
  );

  /** The owner takes the whole group along. */
  async function leave(): Promise<void> {
    setLeaving(true);
    if (role === 'owner') await feed.closeGroup();
    await finish();
  }

  return { leave, leaving };
}
