/*
 * Shows a checkbox row with a label and an optional second line. It holds no state: a press
 * reports the opposite of checked, and the tick changes once the caller passes the new value back.
 * The drawn box is hidden from screen readers, which hear the state from the row itself.
 */
import { Text, View } from 'react-native';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { Press } from './Press';

interface Props {
  checked: boolean;
  /**
   * Gets the wanted state, not the current one.
   */
  onToggle: (checked: boolean) => void;
  label: string;
  /**
   * An empty string counts as none and leaves no gap.
   */
  sub?: string;
  tone?: 'green' | 'amber';
  disabled?: boolean;
}

export function CheckRow({ checked, onToggle, label, sub, tone = 'green', disabled }: Props) {
  // Colours the box's border, and its filling once checked.
  const color = tokens.color[tone];
  return (
    <Press
      reach={6}
      accessibilityRole="checkbox"
      aria-checked={checked}
      disabled={disabled}
      style={[s.row, disabled && s.disabled]}
      onPress={() => onToggle(!checked)}
    >
      <View aria-hidden style={[s.box, { borderColor: color }, checked && { backgroundColor: color }]}>
        {checked && <Text style={s.tick}>✓</Text>}
      </View>
      <View style={s.texts}>
        <Text style={s.label}>{label}</Text>
        {sub ? <Text style={s.sub}>{sub}</Text> : null}
      </View>
    </Press>
  );
}

const s = themed(() => {
  const { color } = tokens;
  return {
    row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
    disabled: { opacity: 0.5 },
    box: { width: 24, height: 24, alignItems: 'center', justifyContent: 'center', borderWidth: 2, borderRadius: 3 },
    tick: { ...textStyle.value, lineHeight: 18, fontWeight: '700', color: color.bg },
    texts: { flex: 1 },
    label: { ...textStyle.paragraph, color: color.fg },
    sub: { marginTop: 2, ...textStyle.hint, color: color.dim },
  };
});
