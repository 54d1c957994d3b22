import { Text } from 'react-native';
import type { HitResult } from '#/sim/engine/records';
import { themed, tokens } from '#/ui/theme';
import { hitText } from './texts';

/** Stands inside the text of a shot's row. */
export function HitChip({ hit, lang, gap }: { hit: HitResult; lang: string; gap: string }) {
  return <Text style={hit.scores ? s.scores : s.plain}>{gap + hitText(lang, hit)}</Text>;
}

const s = themed(() => ({
  scores: { fontWeight: '700', color: tokens.color.green },
  plain: { fontWeight: '700', color: tokens.color.dim },
}));
