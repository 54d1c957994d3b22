/*
 * Draws a turret as a label above a panel, with the reading between a minus and a plus button. It
 * keeps no state and does no arithmetic: the parent passes finished texts and gets the presses
 * back through two callbacks.
 */
import { Text, View } from 'react-native';
import { FitText } from '#/platform/view/fitText';
import { StepButton } from '#/sim/hud/HudButton';
import { hud, onScene } from '#/sim/hud/hudStyle';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

interface Props {
  label: string;
  /**
   * The clicks as text with their sign, such as "+3"; the unit is added below.
   */
  value: string;
  /**
   * The angle that these clicks make: 3 clicks of 0.1 mrad read "+0.3 MRAD".
   */
  sub: string;
  onDown: () => void;
  onUp: () => void;
}

/** One turret of a sight. */
export function ZStepper({ label, value, sub, onDown, onUp }: Props) {
  // The label also goes to both step buttons as `of`. The reading between them is inert, and both
  // its lines are cut to one so that long values can't change the panel's height.
  return (
    <View style={s.stepper}>
      <FitText style={s.label}>{label}</FitText>
      <View style={[hud.panel, s.box]}>
        <StepButton of={label} by={-1} size={34} reach={10} onStep={onDown} />
        <View style={[s.reading, hud.inert]}>
          <Text numberOfLines={1} style={s.value}>
            {value}
            <Text style={s.unit}> clk</Text>
          </Text>
          <Text numberOfLines={1} style={s.sub}>
            {sub}
          </Text>
        </View>
        <StepButton of={label} by={1} size={34} reach={10} onStep={onUp} />
      </View>
    </View>
  );
}

const s = themed(() => {
  const { color } = tokens;
  // Two turrets with the row's gap of 14 need 2 × 172 + 14 = 358 points. On a narrower row
  // `flexShrink` lets them give way instead of overflowing.
  return {
    stepper: { flexShrink: 1, width: 172, gap: 4 },
    // With a line height, labels in two scripts leave the turrets level.
    label: { ...textStyle.caption, lineHeight: 13, letterSpacing: 1.5, textAlign: 'center', color: onScene.dim },
    box: { flexDirection: 'row', alignItems: 'center', padding: 5 },
    reading: { flex: 1, alignItems: 'center' },
    value: { ...textStyle.input, fontWeight: '700', color: color.fg },
    unit: { ...textStyle.micro, fontWeight: '400', color: color.dim },
    sub: { ...textStyle.caption, color: color.green },
  };
});
