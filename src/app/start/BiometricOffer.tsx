import { Text, View } from 'react-native';
import { useSession } from '#/account/session';
import { Fingerprint } from '#/account/signIn/Fingerprint';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { Button } from '#/ui/controls/Button';
import { Press } from '#/ui/controls/Press';
import { useOneAtATime } from '#/ui/hooks/useWriting';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { useThemeVersion } from '#/ui/themeMode';

export function BiometricOffer() {
  useThemeVersion();
  const { lang, resolveBioOffer } = useSession();
  const [busy, run] = useOneAtATime();
  return (
    <View style={styles.root}>
      <Fingerprint />
      <FitText numberOfLines={2} style={styles.title} accessibilityRole="header">
        {t(lang, 'common.bio_offer_title')}
      </FitText>
      <Text style={styles.body}>{t(lang, 'common.bio_offer_body')}</Text>
      <Button
        label={t(lang, 'common.bio_offer_enable')}
        onPress={() => run(() => resolveBioOffer(true))}
        disabled={busy}
        style={[styles.enable, busy && styles.busy]}
      />
      <Press accessibilityRole="button" disabled={busy} reach={12} onPress={() => run(() => resolveBioOffer(false))}>
        <Text style={styles.skip}>{t(lang, 'common.bio_offer_skip')}</Text>
      </Press>
    </View>
  );
}

const styles = themed(() => ({
  root: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 28, backgroundColor: tokens.color.bg },
  title: {
    alignSelf: 'stretch',
    marginTop: 26,
    textAlign: 'center',
    color: tokens.color.fg,
    ...textStyle.title,
    letterSpacing: 2,
  },
  body: {
    marginVertical: 14,
    maxWidth: 320,
    textAlign: 'center',
    color: tokens.color.dim,
    fontSize: 14,
    lineHeight: 21,
  },
  enable: { alignSelf: 'stretch', marginTop: 10 },
  busy: { opacity: 0.5 },
  skip: { marginTop: 22, color: tokens.color.dim, ...textStyle.data },
}));
