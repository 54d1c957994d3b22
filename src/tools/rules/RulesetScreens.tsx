/*
 * Draws the power categories in force as cards, and the written ruleset of the player's country as
 * a scrolling text. The cards take their figures from regulationCategories and their words from
 * categoryTexts and medText, so a category without translated words still gets its card. The text
 * goes its own way: Regulation holds it in local state, shows the device's copy once that is read
 * and replaces it when the server has sent a newer one. Both share one style sheet.
 */
import { useEffect, useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { countryCodeFromProfile } from '#/account/countries';
import { useSession } from '#/account/session';
import type { RauCategory } from '#/ballistics/rau';
import { U } from '#/ballistics/units';
import { useLang, useUnits } from '#/i18n/current';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { RauSwatch, rauInk } from '#/ui/display/RauSwatch';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { Markdown } from './Markdown';
import { categoryTexts, medText } from './powerCheck';
import { cachedRegulation, type RegulationDoc, refreshRegulation, regulationCategories } from './regulation';

/** The power categories in force. */
export function RauTable() {
  // Where no rules are known regulationCategories gives null, and the caption then stands without
  // cards.
  const lang = useLang();
  return (
    <>
      <Text style={s.caption}>{t(lang, 'tools.rau_caption')}</Text>
      {regulationCategories()?.map((category) => (
        <Category key={category.key} category={category} />
      ))}
    </>
  );
}

function Category({ category }: { category: RauCategory }) {
  const lang = useLang();
  const units = useUnits();
  // This color is a word to read, such as "BLACK"; the swatch and the ink of the role need the raw
  // category.color instead.
  const { code, color, role, fireMode } = categoryTexts(lang, category);
  return (
    <View style={s.card}>
      <View style={s.top}>
        <RauSwatch color={category.color} size={14} />
        <Text style={s.code}>{code}</Text>
        <FitText style={s.color}>{color}</FitText>
        <Text style={[s.role, { color: rauInk(category.color) }]}>{role}</Text>
      </View>
      <View style={s.metrics}>
        <Metric label={t(lang, 'tools.th_power')} value={String(category.fps020)} />
        <Metric label={t(lang, 'tools.th_med')} value={`${medText(category, units)} ${U.dist(units)}`} />
        <Metric wide label={t(lang, 'tools.th_mode')} value={fireMode} />
      </View>
    </View>
  );
}

/**
 * The flex values 1, 1 and 2 give the wide cell about half the row. s.wide must come after
 * s.metric, since the later style wins.
 */
const Metric = ({ label, value, wide }: { label: string; value: string; wide?: boolean }) => (
  <View style={[s.metric, wide && s.wide]}>
    <Text style={s.metricLabel}>{label}</Text>
    <FitText style={s.metricValue}>{value}</FitText>
  </View>
);

/** The ruleset of the player's country. */
export function Regulation() {
  const { lang, user } = useSession();
  const insets = useSafeAreaInsets();
  const [doc, setDoc] = useState<RegulationDoc | 'loading' | 'none'>('loading');
  // A profile without a known country ends in 'none': both calls below then return null without
  // asking the server.
  const country = countryCodeFromProfile(user?.country);

  useEffect(() => {
    // Belongs to one run of the effect. After a change of country or language a late answer still
    // arrives, but finds its own flag set and leaves the newer document alone.
    let superseded = false;
    const load = async () => {
      const cached = await cachedRegulation(country);
      if (cached && !superseded) setDoc(cached);
      // Null here also means that the server gave no answer, so the copy already shown stays;
      // 'none' is left for when there was no copy either.
      const refreshed = await refreshRegulation(country, lang);
      if (!superseded) setDoc(refreshed ?? cached ?? 'none');
    };
    // An effect may return nothing but its cleanup, so the promise is dropped here instead of
    // being returned.
    void load();
    return () => {
      superseded = true;
    };
  }, [country, lang]);

  if (doc === 'loading')
    return (
      <View style={s.center}>
        <OpsLoader size={56} label={t(lang, 'tools.rules_loading')} />
      </View>
    );
  if (doc === 'none')
    return (
      <View style={s.center}>
        <Text style={s.none}>{t(lang, 'tools.rules_none')}</Text>
      </View>
    );
  // Null and empty parts fall out before the join, so a lone organisation gets no dangling dot.
  // With neither part the result is '' and its line isn't drawn.
  const source = [doc.org, doc.version_label].filter(Boolean).join(' · ');
  return (
    <ScrollView contentContainerStyle={{ paddingHorizontal: 18, paddingBottom: Math.max(insets.bottom, 24) + 24 }}>
      <View style={s.attribution}>
        <Text accessibilityRole="header" style={s.title}>
          {doc.title}
        </Text>
        {source !== '' && <Text style={s.source}>{source}</Text>}
        <Text style={s.notLaw}>{t(lang, 'tools.rules_not_law')}</Text>
      </View>
      <Markdown source={doc.body} />
    </ScrollView>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  // What stands after a textStyle spread overrides it, as lineHeight does in caption; moved in
  // front of the spread, it could be overridden itself.
  return {
    caption: { marginBottom: 14, ...textStyle.hint, lineHeight: 17, color: color.dim },
    card: {
      marginBottom: 10,
      padding: 14,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    top: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    code: { ...textStyle.subtitle, fontWeight: '700', color: color.fg },
    color: { flex: 1, ...textStyle.label, letterSpacing: 1, color: color.dim },
    role: { fontFamily: font.display, fontSize: 15, fontWeight: '700', letterSpacing: 1 },
    metrics: { flexDirection: 'row', gap: 12, marginTop: 12 },
    metric: { flex: 1 },
    wide: { flex: 2 },
    metricLabel: { marginBottom: 4, ...textStyle.micro, letterSpacing: 2, color: color.dim },
    metricValue: { ...textStyle.item, color: color.fg },

    center: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 32, paddingBottom: 80 },
    none: { ...textStyle.paragraph, lineHeight: 21, textAlign: 'center', color: color.dim },
    attribution: {
      marginBottom: 18,
      paddingVertical: 2,
      paddingLeft: 14,
      borderLeftWidth: 3,
      borderLeftColor: color.green,
    },
    title: { ...textStyle.title, fontWeight: '700', color: color.fg },
    source: { marginTop: 4, ...textStyle.detail, color: color.dim },
    notLaw: { marginTop: 10, ...textStyle.hint, lineHeight: 17, color: color.amber },
  };
});
