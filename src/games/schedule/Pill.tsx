import { Text, View } from 'react-native';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

export function Pill({ label, color, dotted }: { label: string; color: string; dotted?: boolean }) {
  return (
    <View style={[s.pill, { borderColor: color }]}>
      {dotted && <View style={[s.dot, { backgroundColor: color }]} />}
      <Text style={[s.label, { color }]}>{label}</Text>
    </View>
  );
}

const s = themed(() => ({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderWidth: 1,
    borderRadius: tokens.radius.xs,
  },
  dot: { width: 6, height: 6 },
  label: { ...textStyle.caption, letterSpacing: 1.2 },
}));
