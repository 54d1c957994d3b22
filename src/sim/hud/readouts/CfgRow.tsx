import { Text, View } from 'react-native';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

export function CfgRow({ label, value, last }: { label: string; value: string; last?: boolean }) {
  return (
    <View style={[s.row, !last && s.divided]}>
      <Text style={s.label}>{label}</Text>
      <Text style={s.value}>{value}</Text>
    </View>
  );
}

const s = themed(() => {
  const { color } = tokens;
  return {
    row: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      columnGap: 6,
      paddingVertical: 4,
    },
    divided: { borderBottomWidth: 1, borderBottomColor: color.borderSoft },
    label: { ...textStyle.micro, letterSpacing: 1, color: color.dim },
    // At the right edge also where it needs a line of its own.
    value: { marginLeft: 'auto', ...textStyle.data, fontWeight: '700', color: color.fg },
  };
});
