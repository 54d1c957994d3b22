/*
 * Lays small panels side by side, each with a label over a value and an optional unit. A long
 * value is made to fit in two ways: the platform shrinks it where it can, and a smaller style
 * chosen by length serves where it can't.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { FitText } from '#/platform/view/fitText';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

/** Cells that share the width. */
export const Cells = ({ children }: { children: ReactNode }) => <View style={s.cells}>{children}</View>;

/** Characters; browsers don't shrink a text to fit. */
const LONG = 10;

/**
 * Only `value` is measured, not the unit: ten characters keep the title's size, eleven drop to 13.
 */
export function Cell({ label, value, unit }: { label: string; value: string; unit?: string }) {
  return (
    <View style={s.cell}>
      <FitText numberOfLines={2} style={s.label}>
        {label}
      </FitText>
      <Text numberOfLines={1} adjustsFontSizeToFit style={[s.value, value.length > LONG && s.longValue]}>
        {value}
        {unit && <Text style={s.unit}> {unit}</Text>}
      </Text>
    </View>
  );
}

/**
 * `minWidth: 0` lets a cell get narrower than its text in a browser, so the shares stay equal.
 * `space-between` keeps the values of a row at the bottom, level even where one label takes two
 * lines.
 */
const s = themed(() => {
  const { color, radius } = tokens;
  return {
    cells: { flexDirection: 'row', gap: 8, marginBottom: 14 },
    cell: {
      flex: 1,
      minWidth: 0,
      justifyContent: 'space-between',
      paddingHorizontal: 11,
      paddingVertical: 10,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    label: { marginBottom: 5, ...textStyle.micro, letterSpacing: 1, color: color.dim },
    value: { ...textStyle.title, color: color.fg },
    longValue: { fontSize: 13, lineHeight: 23 },
    unit: { ...textStyle.label, color: color.dim },
  };
});
