import { Text } from 'react-native';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

interface Props {
  text: string;
  tone?: 'dim' | 'green' | 'amber' | 'dangerInk';
  centred?: boolean;
}

/** A line of advice or a warning between the controls. */
export function Note({ text, tone = 'dim', centred = false }: Props) {
  return <Text style={[s.note, centred && s.centred, { color: tokens.color[tone] }]}>{text}</Text>;
}

const s = themed(() => ({
  note: { marginBottom: 12, ...textStyle.hint, lineHeight: 18 },
  centred: { textAlign: 'center' },
}));
