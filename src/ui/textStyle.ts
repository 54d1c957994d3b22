import { font } from './theme';

/** The pairs of font and size that recur. Spread one into a style and add colour and spacing there. */
export const textStyle = {
  micro: { fontFamily: font.mono, fontSize: 9 },
  caption: { fontFamily: font.mono, fontSize: 10 },
  label: { fontFamily: font.mono, fontSize: 11 },
  detail: { fontFamily: font.mono, fontSize: 12 },
  data: { fontFamily: font.mono, fontSize: 13 },
  value: { fontFamily: font.mono, fontSize: 14 },
  input: { fontFamily: font.mono, fontSize: 16 },
  hint: { fontFamily: font.body, fontSize: 12 },
  note: { fontFamily: font.body, fontSize: 13 },
  paragraph: { fontFamily: font.body, fontSize: 14 },
  item: { fontFamily: font.displaySemi, fontSize: 15 },
  heading: { fontFamily: font.display, fontSize: 16 },
  subtitle: { fontFamily: font.display, fontSize: 18 },
  title: { fontFamily: font.display, fontSize: 20 },
  headline: { fontFamily: font.display, fontSize: 22 },
} as const;
