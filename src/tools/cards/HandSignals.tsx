import { useMemo, useState } from 'react';
import { Image, type ImageSourcePropType, Pressable, ScrollView, Text, TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { Chips } from '#/ui/controls/choices';
import { ToolModal } from '#/ui/dialogs/ToolModal';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { fieldStyle } from '#/ui/fields/fieldStyle';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { signalFormation, signalImg } from './signalImages';
import { findSignals, SIGNAL_CATEGORIES, type Signal } from './signals';

export function HandSignals() {
  const lang = useLang();
  const insets = useSafeAreaInsets();
  const [query, setQuery] = useState('');
  const [category, setCategory] = useState('all');
  const [shown, setShown] = useState<Signal | null>(null);
  const groups = useMemo(() => findSignals(query, category, lang), [query, category, lang]);
  const count = groups.reduce((sum, { signals }) => sum + signals.length, 0);

  return (
    <View style={s.screen}>
      <View style={s.bar}>
        <TextInput
          accessibilityLabel={t(lang, 'signals.search')}
          placeholder={t(lang, 'signals.search')}
          placeholderTextColor={tokens.color.faint}
          autoCapitalize="none"
          autoCorrect={false}
          style={[fieldStyle.control, s.search]}
          value={query}
          onChangeText={setQuery}
        />
        <Chips
          value={category}
          options={[
            { value: 'all', label: t(lang, 'signals.all') },
            ...SIGNAL_CATEGORIES.map((cat) => ({ value: cat, label: t(lang, `signals.cat_${cat}`) })),
          ]}
          onChange={setCategory}
        />
        <Text accessibilityLiveRegion="polite" style={s.count}>
          {fill(t(lang, 'signals.count'), { n: count })}
        </Text>
      </View>

      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[s.list, { paddingBottom: Math.max(insets.bottom, 48) + 16 }]}
      >
        {count === 0 && <Text style={s.empty}>{t(lang, 'signals.empty')}</Text>}
        {groups.map(({ cat, signals }) => (
          <View key={cat}>
            <SectionHeader label={t(lang, `signals.cat_${cat}`)} />
            <View style={s.grid}>
              {signals.map((signal) => (
                <View key={signal.id} style={s.slot}>
                  <Pressable
                    accessibilityRole="button"
                    style={({ pressed }) => [s.card, pressed && s.cardPressed]}
                    onPress={() => setShown(signal)}
                  >
                    <Picture source={signalImg[signal.id]} height={76} />
                    <FitText numberOfLines={3} style={s.name}>
                      {t(lang, `signals.sig_${signal.id}_title`)}
                    </FitText>
                  </Pressable>
                </View>
              ))}
            </View>
          </View>
        ))}
      </ScrollView>

      {shown && <Detail signal={shown} onClose={() => setShown(null)} />}
    </View>
  );
}

function Detail({ signal, onClose }: { signal: Signal; onClose: () => void }) {
  const lang = useLang();
  return (
    <ToolModal visible title={t(lang, `signals.sig_${signal.id}_title`)} onClose={onClose}>
      <Picture source={signalImg[signal.id]} height={260} />
      <Text style={s.label}>{t(lang, 'signals.use_when')}</Text>
      <Text style={s.text}>{t(lang, `signals.sig_${signal.id}_desc`)}</Text>
      {'formation' in signal && (
        <>
          <Text style={s.label}>{t(lang, 'signals.formation')}</Text>
          <Picture source={signalFormation[signal.id]} height={260} />
          <Text style={s.text}>{t(lang, `signals.sig_${signal.id}_formation`)}</Text>
        </>
      )}
    </ToolModal>
  );
}

const Picture = ({ source, height }: { source: ImageSourcePropType; height: number }) => (
  <Image source={source} resizeMode="contain" style={{ width: '100%', height }} />
);

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    screen: { flex: 1 },
    bar: { paddingHorizontal: 18 },
    search: { marginBottom: 12 },
    count: { marginBottom: 8, ...textStyle.label, letterSpacing: 2, color: color.dim },
    list: { paddingHorizontal: 18 },
    empty: { marginTop: 40, ...textStyle.paragraph, textAlign: 'center', color: color.dim },
    grid: { flexDirection: 'row', flexWrap: 'wrap', margin: -4 },
    slot: { width: '33.33%', padding: 4 },
    card: {
      flexGrow: 1,
      paddingHorizontal: 4,
      paddingVertical: 8,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    cardPressed: { borderColor: color.green },
    name: { marginTop: 6, fontFamily: font.displaySemi, fontSize: 12, textAlign: 'center', color: color.fg },
    label: { marginTop: 14, marginBottom: 6, ...textStyle.caption, letterSpacing: 2, color: color.green },
    text: { ...textStyle.paragraph, lineHeight: 20, color: color.fg },
  };
});
