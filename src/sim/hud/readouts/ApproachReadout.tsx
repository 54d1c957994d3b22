import { Text, View } from 'react-native';
import { useApproach } from '#/sim/engine/targets/targetState';
import { hud, onScene } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { approachText } from './texts';

/** By how much the last shot passed the nearest target. */
export function ApproachReadout() {
  const approach = useApproach();
  if (!approach) return null;
  return (
    <View style={s.place}>
      <Text testID="approach" style={[s.text, hud.legible]}>
        {approachText(approach)}
      </Text>
    </View>
  );
}

const s = themed(() => ({
  place: {
    position: 'absolute',
    zIndex: LAYER.approach,
    top: '40%',
    alignSelf: 'center',
    marginTop: -16,
    paddingHorizontal: 6,
    paddingVertical: 2,
    backgroundColor: alpha(onScene.bg, 0.5),
    borderRadius: tokens.radius.xs,
    pointerEvents: 'none',
  },
  text: { ...textStyle.detail, color: onScene.fg },
}));
