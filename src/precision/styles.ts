import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

/** What the phases of the marksmanship screen and its modals have in common. */
export const shared = themed(() => ({
  firstHeading: { marginTop: 0 },
  hint: { marginBottom: 12, ...textStyle.note, lineHeight: 18, color: tokens.color.dim },
  // Two buttons side by side; the one that leads on is the wider, unless the other has a long label.
  row: { flexDirection: 'row', gap: 10 },
  lesser: { minWidth: '40%', maxWidth: '50%' },
  greater: { flex: 1 },
}));
