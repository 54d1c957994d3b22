import { themed, tokens } from '#/ui/theme';

export const fieldStyle = themed(() => {
  const { color, font, radius } = tokens;
  return {
    wrap: { marginBottom: 15 },
    label: { fontFamily: font.mono, fontSize: 10, color: color.dim, letterSpacing: 2, marginBottom: 7 },
    control: {
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
      color: color.ink,
      fontFamily: font.mono,
      fontSize: 14,
      paddingHorizontal: 13,
      paddingVertical: 12,
    },
    controlError: { borderColor: color.danger },
    row: { flexDirection: 'row', alignItems: 'center' },
    value: { color: color.ink, fontFamily: font.mono, fontSize: 14 },
    placeholder: { color: color.faint, fontFamily: font.mono, fontSize: 14 },
    chev: { color: color.dim, fontFamily: font.mono, fontSize: 14, marginLeft: 'auto' },
    error: { fontFamily: font.mono, fontSize: 11, color: color.dangerInk, marginTop: 5 },
  };
});
