import { Text, View } from 'react-native';
import { RosterDrawer } from '#/grouptrack/map/RosterDrawer';
import { fmtDist } from '#/grouptrack/tracks/format';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import type { OperatorEntry } from './analysis';
import { operatorLabel } from './operatorLabel';

interface Props {
  visible: boolean;
  operators: readonly OperatorEntry[];
  /** The key of the one who is shown alone. */
  isolated: string | null;
  onIsolate: (pubkey: string | null) => void;
  onClose: () => void;
}

export function ReplayRoster({ visible, operators, isolated, onIsolate, onClose }: Props) {
  const lang = useLang();
  const choose = (pubkey: string | null) => {
    onIsolate(pubkey);
    onClose();
  };
  const showAll = (
    <Press accessibilityRole="button" onPress={() => choose(null)}>
      <Text style={s.link}>{t(lang, 'grouptrack.map_all')}</Text>
    </Press>
  );

  return (
    <RosterDrawer visible={visible} width="55%" action={showAll} onClose={onClose}>
      {operators.length === 0 && <Text style={s.facts}>{t(lang, 'grouptrack.tracks_empty')}</Text>}
      {operators.map(({ track, color, distanceM }) => {
        const alone = track.pubkey === isolated;
        return (
          <Press
            key={track.pubkey}
            accessibilityRole="button"
            aria-pressed={alone}
            style={[s.row, isolated !== null && !alone && s.leftOut]}
            onPress={() => choose(alone ? null : track.pubkey)}
          >
            <View style={[s.swatch, { backgroundColor: color }]} />
            <View style={s.texts}>
              <Text numberOfLines={1} style={s.alias}>
                {operatorLabel(lang, track)}
              </Text>
              <Text style={s.facts}>
                {fmtDist(distanceM)} · {track.points.length} {t(lang, 'grouptrack.rec_points')}
              </Text>
            </View>
            {alone && <Text style={s.link}>◉</Text>}
          </Press>
        );
      })}
    </RosterDrawer>
  );
}

const s = themed(() => {
  const { color } = tokens;
  return {
    link: { ...textStyle.detail, letterSpacing: 1, color: color.amber },
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 10,
      paddingVertical: 10,
      borderTopWidth: 1,
      borderTopColor: color.borderSoft,
    },
    leftOut: { opacity: 0.4 },
    swatch: { width: 12, height: 12, borderRadius: 3 },
    texts: { flex: 1, minWidth: 0, gap: 2 },
    alias: { ...textStyle.value, color: color.fg },
    facts: { ...textStyle.label, color: color.dim },
  };
});
