import { Image, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { LANGS, type Lang, langLabel } from '#/i18n/languages';
import { t } from '#/i18n/t';
import { textStyle } from '#/ui/textStyle';
import { darkColors, font, radius } from '#/ui/theme';
import logo from '../../../assets/brand/logo.png';

export function LanguageFirstRun({ onPick }: { onPick: (lang: Lang) => void }) {
  const lang = useLang();
  const { top, bottom } = useSafeAreaInsets();
  return (
    <View style={[styles.root, { paddingTop: top + 28, paddingBottom: bottom + 12 }]}>
      <Image source={logo} style={styles.logo} accessibilityLabel="Halvorex" />
      <Text style={styles.title} accessibilityRole="header">
        {t(lang, 'common.pick_language_title')}
      </Text>
      <ScrollView style={styles.list} contentContainerStyle={styles.rows}>
        {LANGS.map((code) => (
          <Pressable
            key={code}
            accessibilityRole="button"
            accessibilityLabel={langLabel(code)}
            onPress={() => onPick(code)}
            style={({ pressed }) => [styles.row, pressed && styles.pressed]}
          >
            <Text style={styles.label}>{langLabel(code)}</Text>
            <Text style={styles.mark}>▸</Text>
          </Pressable>
        ))}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  root: { flex: 1, alignItems: 'center', paddingHorizontal: 20, backgroundColor: darkColors.bg },
  logo: { width: 96, height: 96 },
  title: { marginVertical: 18, color: darkColors.fg, ...textStyle.subtitle, letterSpacing: 2 },
  list: { width: '100%', maxWidth: 420 },
  rows: { gap: 8, paddingBottom: 12 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 50,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderColor: darkColors.borderSoft,
    borderRadius: radius.sm,
    backgroundColor: darkColors.panel,
  },
  pressed: { borderColor: darkColors.green },
  label: { color: darkColors.fg, fontFamily: font.body, fontSize: 16 },
  mark: { color: darkColors.green, fontSize: 14 },
});
