import { Text } from 'react-native';
import type { HitResult } from '#/sim/engine/records';
import { type Palette, tokens } from '#/ui/theme';
import { hitText } from './texts';

interface Props {
  hit: HitResult;
  lang: string;
  gap: string;
  /** For a ground that does not follow the theme. */
  palette?: Palette;
}

/** Stands inside the text of a shot's row. */
export function HitChip({ hit, lang, gap, palette = tokens.color }: Props) {
  const color = hit.scores ? palette.green : palette.dim;
  return <Text style={{ fontWeight: '700', color }}>{gap + hitText(lang, hit)}</Text>;
}
