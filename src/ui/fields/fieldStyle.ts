import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

export const fieldStyle = themed(() => {
  const { color, radius } = tokens;
  return {
    wrap: { marginBottom: 15 },
    label: { ...textStyle.caption, color: color.dim, letterSpacing: 2, marginBottom: 7 },
    control: {
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
      color: color.ink,
      ...textStyle.value,
      paddingHorizontal: 13,
      paddingVertical: 12,
    },
    controlError: { borderColor: color.danger },
    row: { flexDirection: 'row', alignItems: 'center' },
    value: { color: color.ink, ...textStyle.value },
    placeholder: { color: color.faint, ...textStyle.value },
    chev: { color: color.dim, ...textStyle.value, marginLeft: 'auto' },
    error: { ...textStyle.label, color: color.dangerInk, marginTop: 5 },
  };
});
