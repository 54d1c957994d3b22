/*
 * Draws two strips of figures about a running group session. One shows whether the feed is
 * connected, whether the user's own position is missing or stale, and a countdown to the expiry
 * time that redraws by its own one-second clock. The other follows the phone's own recorder: while
 * it runs there is a badge with points and distance, otherwise a button that offers to record when
 * the group is recording, or nothing. The data comes in as props, and the only thing sent back is
 * the request to start recording.
 */
import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { logError } from '#/core/diagnostics/log';
import { setRecording } from '#/grouptrack/session/manager';
import type { FeedSnapshot } from '#/grouptrack/session/snapshot';
import { fmtDist } from '#/grouptrack/tracks/format';
import type { RecorderStats } from '#/grouptrack/tracks/recorder';
import { nowSec } from '#/grouptrack/tracks/time';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { countdownText } from './texts';

/** It holds the clock, so that the map is not drawn again every second. */
export function StatusBanner({ snapshot: { connected, self, expiresAt } }: { snapshot: FeedSnapshot }) {
  const lang = useLang();
  // `nowSec` is handed over uncalled, so React calls it for the first render only, and the
  // countdown is right before the first tick.
  const [now, setNow] = useState(nowSec);
  // The empty dependency list keeps one interval for the banner's whole life. Without the cleanup
  // it would go on setting state after the banner is gone.
  useEffect(() => {
    const clock = setInterval(() => setNow(nowSec()), 1000);
    return () => clearInterval(clock);
  }, []);

  const { color } = tokens;
  const status = [t(lang, connected ? 'grouptrack.transmitting' : 'grouptrack.connecting')];
  // While connecting, only the connection is named. Once connected, a missing or stale own
  // position is added, so the text becomes two parts joined by a dot.
  if (connected && (!self || self.stale)) status.push(t(lang, 'grouptrack.no_gps'));
  return (
    <View style={s.strip}>
      <View style={[s.dot, { backgroundColor: connected ? color.danger : color.amber }]} />
      <Text style={[s.status, { color: connected ? color.dangerInk : color.amber }]}>{status.join(' · ')}</Text>
      <Text role="timer" style={s.figures}>
        {countdownText(expiresAt, now)}
      </Text>
    </View>
  );
}

export function RecBadge({ label }: { label: string }) {
  return (
    <View style={s.badge}>
      <View style={[s.dot, { backgroundColor: tokens.color.danger }]} />
      <Text style={s.badgeLabel}>{label}</Text>
    </View>
  );
}

/**
 * Nothing awaits a press handler, so a rejection is caught and logged here. The strip keeps no
 * state of its own for this and changes only when new `stats` arrive.
 */
const recordToo = () => setRecording(true).catch((error) => logError('grouptrack.recording', error));

export function RecordingStrip({ stats, groupRecording }: { stats: RecorderStats; groupRecording: boolean }) {
  const lang = useLang();
  // The own recording is checked first, so the offer to join disappears as soon as this phone
  // records, even if the group still does.
  if (stats.recording) {
    return (
      <View style={s.strip}>
        <RecBadge label={t(lang, 'grouptrack.rec_on')} />
        <Text style={s.figures}>
          {`${stats.points} ${t(lang, 'grouptrack.rec_points')} · ${fmtDist(stats.selfDistanceM)}`}
        </Text>
      </View>
    );
  }
  if (!groupRecording) return null;
  return (
    <Press accessibilityRole="button" style={[s.strip, s.offer]} onPress={recordToo}>
      <Text style={s.notice}>{t(lang, 'grouptrack.rec_group_notice')}</Text>
      <Text style={s.optIn}>{t(lang, 'grouptrack.rec_opt_in')}</Text>
    </Press>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    strip: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      paddingVertical: 8,
      paddingHorizontal: 14,
      backgroundColor: color.panel,
      borderTopWidth: 1,
      borderTopColor: color.borderSoft,
    },
    dot: { width: 8, height: 8, borderRadius: radius.pill },
    status: { flex: 1, ...textStyle.detail, letterSpacing: 1 },
    figures: { ...textStyle.detail, fontVariant: ['tabular-nums'], color: color.fg },
    badge: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    badgeLabel: { ...textStyle.detail, fontWeight: '700', letterSpacing: 1, color: color.dangerInk },
    offer: { minHeight: 44, backgroundColor: alpha(color.amber, 0.14) },
    notice: { flex: 1, ...textStyle.hint, color: color.amber },
    optIn: { ...textStyle.detail, fontWeight: '700', letterSpacing: 1, color: color.amber },
  };
});
