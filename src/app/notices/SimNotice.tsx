import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { dismissSimNotice, useSimNotice } from '#/sim/engine/notice';
import { Button } from '#/ui/controls/Button';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { useThemeVersion } from '#/ui/themeMode';
import { NoticePage } from './NoticePage';

export function SimNotice() {
  useThemeVersion();
  const lang = useLang();
  const { top, bottom } = useSafeAreaInsets();
  return (
    <NoticePage
      visible={useSimNotice()}
      title={t(lang, 'sim.notice_title')}
      onDismiss={dismissSimNotice}
      grabColor={tokens.color.borderSoft}
      style={{ backgroundColor: tokens.color.bg, paddingTop: top + 16, paddingBottom: Math.max(bottom, 48) + 32 }}
      button={<Button label={t(lang, 'sim.notice_ack')} onPress={dismissSimNotice} />}
    >
      <FitText numberOfLines={2} style={styles.title} accessibilityRole="header">
        {t(lang, 'sim.notice_title')}
      </FitText>
      <Text style={styles.lead}>{t(lang, 'sim.notice_lead')}</Text>
      <View style={styles.rule} />
      <Text style={[styles.header, { color: tokens.color.green }]}>{t(lang, 'sim.notice_is_hdr')}</Text>
      <Text style={styles.text}>{t(lang, 'sim.notice_is')}</Text>
      <Text style={[styles.header, { color: tokens.color.amber }]}>{t(lang, 'sim.notice_isnot_hdr')}</Text>
      <Text style={styles.text}>{t(lang, 'sim.notice_isnot')}</Text>
    </NoticePage>
  );
}

const styles = themed(() => ({
  title: {
    alignSelf: 'stretch',
    color: tokens.color.fg,
    fontSize: 26,
    fontWeight: '800',
    letterSpacing: 3,
    textAlign: 'center',
  },
  lead: {
    marginTop: 14,
    color: tokens.color.ink,
    fontSize: 16,
    fontWeight: '700',
    lineHeight: 23,
    textAlign: 'center',
  },
  rule: { width: 56, height: 3, marginVertical: 20, backgroundColor: alpha(tokens.color.green, 0.6) },
  header: { marginTop: 8, ...textStyle.data, fontWeight: '700', letterSpacing: 2 },
  text: { marginTop: 6, marginBottom: 12, color: tokens.color.dim, fontSize: 14, lineHeight: 21, textAlign: 'center' },
}));
