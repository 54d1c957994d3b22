/*
 * Lists the energy bands as rows of a colour square, a range in joules and a translated
 * description, in the order that ENERGY_PERCEPTION_BANDS gives them.
 */
import { Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { ENERGY_PERCEPTION_BANDS } from './impactPerception';

/** The scale behind the colour of the remaining energy. */
export function PerceptionScale() {
  const lang = useLang();
  // The range doubles as the React key, so no two bands may have the same one. A band without a
  // colour gets a dashed outline instead of a fill, which keeps its square visible on the
  // background.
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

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    intro: { marginBottom: 10, ...textStyle.note, lineHeight: 19, color: color.dim },
    row: { flexDirection: 'row', alignItems: 'center', paddingVertical: 9 },
    square: { width: 14, height: 14, marginRight: 10, borderRadius: radius.xs - 2 },
    empty: { borderWidth: 1, borderStyle: 'dashed', borderColor: color.dim },
    range: { width: 74, ...textStyle.detail, color: color.fg },
    text: { flex: 1, ...textStyle.note, lineHeight: 18, color: color.fg },
  };
});
