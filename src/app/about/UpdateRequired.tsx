import { Text, View } from 'react-native';
import { shownVersion } from '#/core/version';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

export function UpdateRequired() {
  const lang = useLang();
  return (
    <View style={styles.root}>
      <Text style={styles.glyph}>⟳</Text>
      <Text style={styles.title} accessibilityRole="header">
        {t(lang, 'common.update_title')}
      </Text>
      <Text style={styles.body}>{t(lang, 'common.update_body')}</Text>
      <Text style={styles.version}>{shownVersion}</Text>
    </View>
  );
}

const styles = themed(() => ({
  root: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 28, backgroundColor: tokens.color.bg },
  glyph: { color: tokens.color.amber, fontSize: 56 },
  title: { marginTop: 14, textAlign: 'center', color: tokens.color.fg, ...textStyle.title, letterSpacing: 2 },
  body: {
    marginVertical: 14,
    maxWidth: 320,
    textAlign: 'center',
    color: tokens.color.dim,
    fontSize: 14,
    lineHeight: 21,
  },
  version: { color: tokens.color.faint, ...textStyle.detail },
}));
