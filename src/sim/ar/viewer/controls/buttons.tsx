/*
 * The buttons of the AR viewer: a round icon button, a vertical stepper and a text pill. They take
 * their values and callbacks from the caller and keep no state but whether a round button is held
 * down. All three build on `Press` and the shared `hud.panel` look, with colours from the theme
 * tokens.
 */
import { type ComponentType, useState } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { hud } from '#/sim/hud/hudStyle';
import { Press } from '#/ui/controls/Press';
import { IconMinus, IconPlus, type IconProps } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { lightColors, themed, tokens } from '#/ui/theme';

/**
 * Shared by round buttons and steppers so that they line up in one column. A caption is 18 wider,
 * and its margins of -9 on both sides bring the space it takes back to 52.
 */
const WIDTH = 52;

interface RoundProps {
  icon: ComponentType<IconProps>;
  /** For screen readers. */
  label: string;
  /**
   * Shows the label below the button as well. That text is hidden from screen readers, which
   * already get it from the button.
   */
  captioned?: boolean;
  /**
   * Diameter of the button. The icon scales with it at 0.46, so 52 gives an icon of about 24.
   */
  size?: number;
  /**
   * Adds a red border and switches the icon to the danger ink; the presses work as before.
   */
  danger?: boolean;
  disabled?: boolean;
  onPress(): void;
  /**
   * Fires after 350 ms, the delay set on `Press` below.
   */
  onLongPress?(): void;
}

export function RoundBtn({ icon: Icon, label, captioned, size = WIDTH, danger, ...press }: RoundProps) {
  // Kept here, since the icon's colour depends on it as well as the button's style.
  const [pressed, setPressed] = useState(false);
  // A held button turns white, so its icon takes the ink of the light theme to stay readable.
  const ink = pressed ? lightColors : tokens.color;
  return (
    <View style={s.captioned}>
      <Press
        {...press}
        accessibilityRole="button"
        accessibilityLabel={label}
        delayLongPress={350}
        onPressIn={() => setPressed(true)}
        onPressOut={() => setPressed(false)}
        style={[
          hud.panel,
          s.round,
          { width: size, height: size },
          danger && s.danger,
          pressed && !press.disabled && s.pressed,
          press.disabled && s.disabled,
        ]}
      >
        <Icon color={danger ? ink.dangerInk : ink.green} size={size * 0.46} />
      </Press>
      {captioned && (
        <Text aria-hidden style={[hud.panel, s.caption]}>
          {label}
        </Text>
      )}
    </View>
  );
}

interface StepperProps {
  icon: ComponentType<IconProps>;
  label: string;
  /**
   * Already formatted, unit included; the stepper does no arithmetic on it.
   */
  value: string;
  onMinus(): void;
  onPlus(): void;
}

/**
 * Plus is on top and minus at the bottom, with the reading between them. Each half carries the
 * label with its sign, such as "ALTURA +", because the icon alone tells a screen reader nothing.
 */
export function StepperCtrl({ icon: Icon, label, value, onMinus, onPlus }: StepperProps) {
  const { green, dim } = tokens.color;
  // A function, so `Press` supplies the pressed state and none is kept here. The half-opaque
  // `disabled` style doubles as the sign of a press.
  const half = ({ pressed }: { pressed: boolean }) => [s.half, pressed && s.disabled];
  return (
    <View role="group" aria-label={label} style={[hud.panel, s.stepper]}>
      <Press accessibilityRole="button" accessibilityLabel={`${label} +`} style={half} onPress={onPlus}>
        <IconPlus color={green} size={18} />
      </Press>
      <View style={[s.reading, hud.inert]}>
        <Icon color={dim} size={14} />
        <Text numberOfLines={1} style={s.value}>
          {value}
        </Text>
      </View>
      <Press accessibilityRole="button" accessibilityLabel={`${label} −`} style={half} onPress={onMinus}>
        <IconMinus color={green} size={18} />
      </Press>
    </View>
  );
}

interface PillProps {
  text: string;
  /** What stands before the text, ending in a sign that is drawn since many fonts lack it. */
  lead?: { text: string; sign: ComponentType<IconProps> };
  selected?: boolean;
  /**
   * Applied last, so it overrides the pill's own look, as a maximum width does for long names.
   */
  style?: StyleProp<ViewStyle>;
  onPress(): void;
}

/**
 * The text stays on one line and is cut off where the width runs out. `<lead.sign>` may be lower
 * case because JSX takes a dotted name as a component.
 */
export function Pill({ text, lead, selected, style, onPress }: PillProps) {
  const ink = selected ? tokens.color.onGreen : tokens.color.ink;
  return (
    <Press accessibilityRole="button" style={[hud.panel, s.pill, selected && s.selected, style]} onPress={onPress}>
      {lead && (
        <>
          <Text style={[s.pillText, s.lead, { color: ink }]}>{lead.text}</Text>
          <lead.sign color={ink} size={12} />
        </>
      )}
      <Text numberOfLines={1} style={[s.pillText, { color: ink }]}>
        {text}
      </Text>
    </Press>
  );
}

/**
 * `box-none` on `captioned` lets touches pass through the wrapper around a button while its
 * children still receive them.
 */
const s = themed(() => {
  const { color, radius } = tokens;
  return {
    captioned: { alignItems: 'center', gap: 2, pointerEvents: 'box-none' },
    round: { alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
    danger: { borderWidth: 2, borderColor: color.danger },
    pressed: { backgroundColor: '#ffffff', transform: [{ scale: 0.93 }] },
    disabled: { opacity: 0.5 },
    // Wider than its button, which has to stay in line with the others.
    caption: {
      width: WIDTH + 18,
      marginHorizontal: -9,
      ...textStyle.micro,
      color: color.fg,
      textAlign: 'center',
      borderWidth: 0,
    },
    stepper: { width: WIDTH, borderRadius: WIDTH / 2 },
    half: { height: 34, alignItems: 'center', justifyContent: 'center' },
    reading: { alignItems: 'center' },
    value: { ...textStyle.label, fontWeight: '700', color: color.fg },
    pill: {
      minHeight: 32,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 3,
      justifyContent: 'center',
      paddingHorizontal: 9,
      borderRadius: radius.pill,
    },
    selected: { backgroundColor: color.green, borderColor: color.green },
    pillText: { ...textStyle.caption, fontWeight: '700' },
    lead: { marginRight: 2 },
  };
});
