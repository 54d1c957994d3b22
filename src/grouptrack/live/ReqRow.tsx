import { Text, View } from 'react-native';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';

interface Props {
  done: boolean;
  head: string;
  note: string;
  cta: string;
  onPress: () => void;
}

/** Something that must be in place before sharing starts. */
export function ReqRow({ done, head, note, cta, onPress }: Props) {
  const color = done ? tokens.color.green : tokens.color.amber;
  return (
    <View style={[s.box, { borderColor: color }]}>
      <View style={[s.bar, { backgroundColor: color }]} />
      <View style={s.headLine}>
        <View style={[s.dot, { backgroundColor: color }]} />
        <Text style={[s.head, { color }]}>{head}</Text>
      </View>
      <Text style={s.note}>{note}</Text>
      <Press
        accessibilityRole="button"
        style={({ pressed }) => [s.button, { borderColor: color, backgroundColor: alpha(color, pressed ? 0.2 : 0.08) }]}
        onPress={onPress}
      >
        <Text style={[s.cta, { color }]}>{cta}</Text>
      </Press>
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    box: {
      gap: 8,
      padding: 12,
      paddingLeft: 16,
      overflow: 'hidden',
      backgroundColor: color.panel,
      borderWidth: 1,
      borderRadius: radius.sm,
    },
    bar: { position: 'absolute', top: 0, bottom: 0, left: 0, width: 3 },
    headLine: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    dot: { width: 8, height: 8, borderRadius: radius.pill },
    head: { flex: 1, ...textStyle.detail, fontWeight: '700', letterSpacing: 1 },
    note: { ...textStyle.note, lineHeight: 18, color: color.dim },
    button: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 12, borderWidth: 1, borderRadius: radius.sm },
    cta: { ...textStyle.data, fontWeight: '700', letterSpacing: 1, textAlign: 'center' },
  };
});
