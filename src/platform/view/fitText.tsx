import { Text } from 'react-native';
import { type FitTextProps, SMALLEST_SCALE } from './fitTextProps';

/** In Latin or Cyrillic letters. Android would rather break it than shrink it, given a second line. */
const ONE_WORD = /^[A-Za-z\u00c0-\u04ff]+$/;

/** A text that shrinks until it fits its lines. */
export function FitText({ numberOfLines = 1, ...props }: FitTextProps) {
  const lines = ONE_WORD.test(props.children) ? 1 : numberOfLines;
  return <Text {...props} numberOfLines={lines} adjustsFontSizeToFit minimumFontScale={SMALLEST_SCALE} />;
}
