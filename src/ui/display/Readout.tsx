/*
 * Draws one result under a dashed line, its label at the left and a large value with its unit at
 * the right.
 */
import { Text, View } from 'react-native';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

interface ReadoutProps {
  label: string;
  /**
   * Printed as it comes, so rounding is up to the caller.
   */
  value: string | number;
  unit?: string;
  tone?: 'green' | 'amber' | 'danger' | 'dim';
}

export function Readout({ label, value, unit, tone = 'green' }: ReadoutProps) {
  // Tones are names of colour tokens, except `danger`, which takes `dangerInk`. A new tone needs a
  // token of its name or a case of its own.
  const { color } = tokens;
  return (
    <View style={s.readout}>
      <Text style={[s.label, s.readoutLabel]}>{label}</Text>
      <Text style={[s.readoutValue, { color: tone === 'danger' ? color.dangerInk : color[tone] }]}>
        {value}
        {unit ? <Text style={s.readoutUnit}> {unit}</Text> : null}
      </Text>
    </View>
  );
}

/**
 * The value stops at 68% of the width, which leaves room for the label to wrap in.
 */
const s = themed(() => {
  const { color, font } = tokens;
  return {
    label: { ...textStyle.micro, color: color.dim, letterSpacing: 2 },
    readout: {
      flexDirection: 'row',
      alignItems: 'flex-end',
      justifyContent: 'space-between',
      marginTop: 4,
      paddingTop: 12,
      borderTopWidth: 1,
      borderStyle: 'dashed',
      borderColor: color.borderSoft,
    },
    readoutLabel: { flex: 1, marginRight: 12, marginBottom: 5 },
    readoutValue: { maxWidth: '68%', textAlign: 'right', fontFamily: font.display, fontSize: 24 },
    readoutUnit: { ...textStyle.detail, color: color.dim },
  };
});
