import { type CSSProperties, useLayoutEffect, useRef } from 'react';
import { StyleSheet, Text, type TextStyle } from 'react-native';
import { type FitTextProps, SMALLEST_SCALE } from './fitTextProps';

const SMALLEST_SIZE = 7;
const SIZE_STEP = 0.5;
const ACCENT_ROOM = 2;
/** Japanese has no blanks, and would wrap after any letter. */
const WHOLE_WORDS: CSSProperties = { overflowWrap: 'normal', wordBreak: 'auto-phrase' };

function overflows(box: HTMLElement, letters: HTMLElement, lines: number): boolean {
  // Tall glyphs stand out of their line by a little.
  if (lines > 1 && box.scrollHeight > box.clientHeight + 6) return true;
  if (box.scrollWidth > box.clientWidth) return true;
  // Those widths are rounded, and a fraction of a point is enough for an ellipsis.
  // The space at the end of a wrapped line hangs over the edge, and must not count.
  if (lines > 1) letters.style.whiteSpace = 'pre-line';
  const range = new Range();
  range.selectNodeContents(letters);
  const excess = range.getBoundingClientRect().width - box.getBoundingClientRect().width;
  letters.style.whiteSpace = '';
  return excess > 0.02;
}

/** Gives up the spacing of the letters first, then their size. Styles `letters`, so that `box` stays React's. */
function shrink(box: HTMLElement, letters: HTMLElement, lines: number) {
  letters.style.letterSpacing = '';
  letters.style.fontSize = '';
  const hidden = box.clientWidth === 0;
  if (hidden || !overflows(box, letters, lines)) return;

  const given = getComputedStyle(box);
  const spacing = Number.parseFloat(given.letterSpacing);
  for (const share of spacing > 0 ? [0.5, 0] : []) {
    letters.style.letterSpacing = `${spacing * share}px`;
    if (!overflows(box, letters, lines)) return;
  }
  const full = Number.parseFloat(given.fontSize);
  const smallest = Math.max(SMALLEST_SIZE, full * SMALLEST_SCALE);
  for (let size = full - SIZE_STEP; size >= smallest && overflows(box, letters, lines); size -= SIZE_STEP) {
    letters.style.fontSize = `${size}px`;
  }
}

/** A box with a limit of lines cuts off the accents of capitals. This raises its edge and moves nothing. */
function roomForAccents(style: TextStyle = {}): TextStyle {
  const padding = style.paddingTop ?? style.paddingVertical ?? style.padding ?? 0;
  const margin = style.marginTop ?? style.marginVertical ?? style.margin ?? 0;
  if (padding !== 0 || typeof margin !== 'number') return {};
  return { paddingTop: ACCENT_ROOM, marginTop: margin - ACCENT_ROOM };
}

/** A text that shrinks until it fits its lines, with every word whole. Browsers ignore `adjustsFontSizeToFit`. */
export function FitText({ numberOfLines = 1, children, style, ...props }: FitTextProps) {
  const letters = useRef<HTMLSpanElement>(null);
  const refit = () => {
    const box = letters.current?.parentElement;
    if (box && letters.current) shrink(box, letters.current, numberOfLines);
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: another text has another width
  useLayoutEffect(refit, [children, numberOfLines]);
  return (
    <Text
      {...props}
      style={[style, roomForAccents(StyleSheet.flatten(style))]}
      numberOfLines={numberOfLines}
      onLayout={refit}
    >
      <span ref={letters} style={WHOLE_WORDS}>
        {children}
      </span>
    </Text>
  );
}
