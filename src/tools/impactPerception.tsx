/*
 * Sorts impact energies into bands and shows those bands as a legend. One table feeds both uses:
 * `perceptionColor` looks up the band of a single energy, and the component draws a row for each
 * band, so a colour means the same in both.
 */
import { Text, View } from 'react-native';
import { useSession } from '#/account/session';
import { conf } from '#/core/conf';
import { type TextKey, t } from '#/i18n/t';
import { type Palette, themed, tokens } from '#/ui/theme';

interface Band {
  /** Exclusive. */
  belowJ: number;
  /**
   * Shown as it stands and also used as the React key, so it must differ between bands. It is
   * written out separately from `belowJ`, so a changed limit has to be changed here too.
   */
  range: string;
  color: keyof Palette | null;
  text: TextKey;
}

/**
 * Taken by position and expected in ascending order, because the lookup stops at the first limit
 * above the energy.
 */
const [imperceptible, sometimes, generally, clearly] = conf.tools.energyBandsJ;

/** How much of a hit is felt, by the energy that arrives. */
export const ENERGY_PERCEPTION_BANDS: readonly Band[] = [
  { belowJ: imperceptible, range: '< 0.1', color: null, text: 'tools.hop_perc_imperceptible' },
  { belowJ: sometimes, range: '0.1–0.3', color: 'fg', text: 'tools.hop_perc_sometimes' },
  { belowJ: generally, range: '0.3–0.5', color: 'green', text: 'tools.hop_perc_generally' },
  { belowJ: clearly, range: '0.5–1.0', color: 'amber', text: 'tools.hop_perc_perceptible' },
  { belowJ: Number.POSITIVE_INFINITY, range: '> 1.0', color: 'dangerInk', text: 'tools.hop_perc_strong' },
];

export function perceptionColor(energyJ: number): string | null {
  // With limits as in the labels, 0.3 is not below 0.3 and falls into the green band. NaN is below
  // no limit, finds no band and ends as null.
  const color = ENERGY_PERCEPTION_BANDS.find(({ belowJ }) => energyJ < belowJ)?.color;
  return color ? tokens.color[color] : null;
}

/**
 * A band without a colour gets a dashed outline in place of a filled square, so its row still
 * lines up with the others.
 */
export function ImpactPerception() {
  const { lang } = useSession();
  return (
    <>
      <Text style={s.intro}>{t(lang, 'tools.hop_perc_intro')}</Text>
      {ENERGY_PERCEPTION_BANDS.map(({ range, color, text }) => (
        <View key={range} style={s.row}>
          <View style={[s.square, color ? { backgroundColor: tokens.color[color] } : s.empty]} />
          <Text style={s.range}>
            {range} {t(lang, 'tools.joules')}
          </Text>
          <Text style={s.text}>{t(lang, text)}</Text>
        </View>
      ))}
    </>
  );
}

/**
 * Tokens are read inside the callback, so each run of it picks up the colours they hold at that
 * moment.
 */
const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    intro: { marginBottom: 10, fontFamily: font.body, fontSize: 13, lineHeight: 19, color: color.dim },
    row: { flexDirection: 'row', alignItems: 'center', paddingVertical: 9 },
    square: { width: 14, height: 14, marginRight: 10, borderRadius: radius.xs - 2 },
    empty: { borderWidth: 1, borderStyle: 'dashed', borderColor: color.dim },
    range: { width: 74, fontFamily: font.mono, fontSize: 12, color: color.fg },
    text: { flex: 1, fontFamily: font.body, fontSize: 13, lineHeight: 18, color: color.fg },
  };
});
