import { Text, View } from 'react-native';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

interface Props {
  label: string;
  /** Without one there is no row. */
  value: string | number | null | false;
  /** Makes the value a link. */
  onPress?: () => void;
}

export function FactRow({ label, value, onPress }: Props) {
  if (value === null || value === false || value === '') return null;
  const texts = (
    <>
      <Text style={s.label}>{label}</Text>
      <Text style={[s.value, onPress && s.link]}>{value}</Text>
    </>
  );
  if (!onPress) return <View style={s.row}>{texts}</View>;
  return (
    <Press accessibilityRole="link" style={[s.row, s.pressable]} onPress={onPress}>
      {texts}
    </Press>
  );
}

const s = themed(() => {
  const { color } = tokens;
  return {
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 16,
      paddingVertical: 9,
      borderBottomWidth: 1,
      borderStyle: 'dashed',
      borderColor: color.borderSoft,
    },
    pressable: { minHeight: 44 },
    label: { maxWidth: '55%', ...textStyle.label, letterSpacing: 1, color: color.dim },
    value: { flex: 1, textAlign: 'right', ...textStyle.value, color: color.fg },
    link: { color: color.green, textDecorationLine: 'underline' },
  };
});
