import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import { setTelemetryConsent } from '#/core/diagnostics/telemetryConsent';
import { hasSeen, markSeen } from '#/core/seen';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { links } from '#/platform/sharing/links';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { NoticeCard } from './NoticeCard';

const MARKER = 'telemetry-consent';

export function TelemetryConsentModal() {
  const lang = useLang();
  const [visible, setVisible] = useState(false);

  useEffect(() => {
    void hasSeen(MARKER).then((seen) => setVisible(!seen));
  }, []);

  const close = () => {
    setVisible(false);
    void markSeen(MARKER);
  };
  const enable = () => {
    void setTelemetryConsent(true);
    close();
  };
  const openPrivacy = () => links.open(conf.app.privacyUrl).catch((error) => logError('telemetry.privacy.open', error));

  return (
    <NoticeCard
      visible={visible}
      title={t(lang, 'telemetry.title')}
      lead={t(lang, 'telemetry.lead')}
      action={{ label: t(lang, 'telemetry.enable'), onPress: enable }}
      later={{ label: t(lang, 'telemetry.later'), onPress: close }}
    >
      <Text style={styles.section}>{t(lang, 'telemetry.what_title')}</Text>
      {([1, 2, 3, 4] as const).map((point) => (
        <View key={point} style={styles.point}>
          <View style={styles.dot} />
          <Text style={styles.text}>{t(lang, `telemetry.what_${point}`)}</Text>
        </View>
      ))}
      <Text style={[styles.text, styles.paragraph]}>{t(lang, 'telemetry.purpose')}</Text>
      <Text style={[styles.text, styles.paragraph]}>{t(lang, 'telemetry.optional')}</Text>
      <Press reach={6} accessibilityRole="link" style={styles.link} onPress={openPrivacy}>
        <Text style={styles.linkText}>{t(lang, 'telemetry.privacy')} ›</Text>
      </Press>
    </NoticeCard>
  );
}

const styles = themed(() => ({
  section: { marginTop: 18, marginBottom: 8, color: tokens.color.green, ...textStyle.label, letterSpacing: 2 },
  point: { flexDirection: 'row', gap: 10, paddingVertical: 4 },
  dot: { width: 5, height: 5, marginTop: 8, borderRadius: 3, backgroundColor: tokens.color.green },
  text: { flexShrink: 1, color: tokens.color.fg, fontSize: 14, lineHeight: 20 },
  paragraph: { marginTop: 12, color: tokens.color.dim },
  link: { alignSelf: 'flex-start', marginTop: 12, paddingVertical: 6 },
  linkText: { color: tokens.color.green, fontSize: 14 },
}));
