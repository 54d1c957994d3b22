/*
 * Shows the scope's current magnification between a minus and a plus button that step through the
 * levels of the active scope. The level is stored as an index, which is fitted to the current list
 * on each render.
 */
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { clamp } from '#/core/math';
import { stepScopeMag, useActiveScopeLevels, useScopeMagIndex } from '#/sim/engine/sight/scope';
import { StepButton } from '#/sim/hud/HudButton';
import { hud } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { useHudTop } from '#/sim/hud/useHudTop';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

export function ScopeZoom({ atTop = false }: { atTop?: boolean }) {
  const { top, bottom } = useSafeAreaInsets();
  const hudTop = useHudTop();
  const levels = useActiveScopeLevels();
  const last = levels.length - 1;
  // An index beyond the list falls back to its end: 5 with three levels becomes 2. For an empty
  // list `last` is -1, and the next line returns before the index is used.
  const index = clamp(useScopeMagIndex(), 0, last);
  if (levels.length === 0) return null;

  // The caller decides when an end is reached; with a single level both buttons are disabled.
  const step = (by: 1 | -1, disabled: boolean) => (
    <StepButton
      of="×"
      by={by}
      size={40}
      reach={12}
      disabled={disabled}
      style={[s.round, disabled && s.off]}
      onStep={stepScopeMag}
    />
  );
  // At the top the lower of two positions wins: an inset of 47 gives 99, a `hudTop` of 110 gives
  // 114, so 114 is used.
  return (
    <View style={[hud.centred, s.place, atTop ? { top: Math.max(top + 52, hudTop + 4) } : { bottom: bottom + 116 }]}>
      <View style={[hud.panel, s.round, s.pill]}>
        {step(-1, index <= 0)}
        <Text style={s.level}>{`${levels[index]}×`}</Text>
        {step(1, index >= last)}
      </View>
    </View>
  );
}

const s = themed(() => ({
  place: { zIndex: LAYER.zoom },
  round: { borderRadius: tokens.radius.pill },
  off: { opacity: 0.3 },
  pill: { flexDirection: 'row', alignItems: 'center', padding: 3 },
  level: { minWidth: 44, ...textStyle.input, fontWeight: '700', textAlign: 'center', color: tokens.color.fg },
}));
