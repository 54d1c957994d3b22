import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

/** What the phases of the marksmanship screen and its modals have in common. */
export const shared = themed(() => ({
  firstHeading: { marginTop: 0 },
  hint: { marginBottom: 12, ...textStyle.note, lineHeight: 18, color: tokens.color.dim },
  // Two buttons side by side; the one that leads on is the wider.
  row: { flexDirection: 'row', gap: 10 },
  lesser: { flex: 2 },
  greater: { flex: 3 },
}));
