import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { useShotLog } from '#/sim/engine/shot/shotState';
import { ARC_COLORS } from '#/sim/engine/tuning';
import { hud, onScene } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed } from '#/ui/theme';
import { HitChip } from './HitChip';
import { legendLine } from './texts';

const ROWS = 9;

/** The newest shots, each in the colour of its arc. */
export function DroneLegend({ title }: { title: string }) {
  const lang = useLang();
  const { top } = useSafeAreaInsets();
  const shots = useShotLog();
  if (shots.length === 0) return null;
  return (
    <View style={[hud.panel, s.legend, { top: top + 92 }]}>
      <Text
        style={s.header}
      >{`${title} · ${shots.length} ${t(lang, shots.length > 1 ? 'sim.shots' : 'sim.shot')}`}</Text>
      {shots.slice(0, ROWS).map((shot, index) => (
        <Text key={shot.n} style={[s.row, { color: ARC_COLORS[index % ARC_COLORS.length] }]}>
          {legendLine(shot)}
          {shot.hit && <HitChip hit={shot.hit} lang={lang} gap="  " palette={onScene} />}
        </Text>
      ))}
    </View>
  );
}

const s = themed(() => ({
  legend: {
    position: 'absolute',
    zIndex: LAYER.panels,
    right: 12,
    maxWidth: '93%',
    gap: 3,
    padding: 8,
    // The arcs' colours can't be read on a light ground.
    backgroundColor: alpha(onScene.panel, 0.86),
    pointerEvents: 'none',
  },
  header: { ...textStyle.caption, fontWeight: '700', letterSpacing: 1, color: onScene.green },
  row: textStyle.caption,
}));
