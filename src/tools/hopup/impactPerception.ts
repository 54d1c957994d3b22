import { conf } from '#/core/conf';
import type { TextKey } from '#/i18n/t';
import { type Palette, tokens } from '#/ui/theme';

interface Band {
  /** Exclusive. */
  belowJ: number;
  range: string;
  color: keyof Palette | null;
  text: TextKey;
}

const [imperceptible, sometimes, generally, clearly] = conf.tools.energyBandsJ;

/** How much of a hit is felt, by the energy that arrives. */
export const ENERGY_PERCEPTION_BANDS: readonly Band[] = [
  { belowJ: imperceptible, range: '< 0.1', color: null, text: 'tools.hop_perc_imperceptible' },
  { belowJ: sometimes, range: '0.1–0.3', color: 'fg', text: 'tools.hop_perc_sometimes' },
  { belowJ: generally, range: '0.3–0.5', color: 'green', text: 'tools.hop_perc_generally' },
  { belowJ: clearly, range: '0.5–1.0', color: 'amber', text: 'tools.hop_perc_perceptible' },
  { belowJ: Number.POSITIVE_INFINITY, range: '> 1.0', color: 'dangerInk', text: 'tools.hop_perc_strong' },
];

/** The colour of the energy's band, and the text colour that reads on it. Null where no hit is felt. */
export function perceptionLook(energyJ: number): { fill: string; ink: string } | null {
  const color = ENERGY_PERCEPTION_BANDS.find(({ belowJ }) => energyJ < belowJ)?.color;
  if (!color) return null;
  const fill = tokens.color[color];
  const [red, green, blue] = [1, 3, 5].map((at) => Number.parseInt(fill.slice(at, at + 2), 16));
  const bright = (0.299 * red + 0.587 * green + 0.114 * blue) / 255 > 0.6;
  return { fill, ink: bright ? '#06120b' : '#eafff3' };
}
