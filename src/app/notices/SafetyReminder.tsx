import { useEffect, useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { markToday, seenToday } from '#/core/seen';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { themed, tokens } from '#/ui/theme';
import { GlassesProtection } from './GlassesProtection';
import { NoticePage } from './NoticePage';

const MARKER = 'eye-safety';

export function SafetyReminder() {
  const lang = useLang();
  const { top, bottom } = useSafeAreaInsets();
  const [visible, setVisible] = useState(false);

  useEffect(() => {
    void seenToday(MARKER).then((seen) => setVisible(!seen));
  }, []);

  const acknowledge = () => {
    setVisible(false);
    void markToday(MARKER);
  };
  return (
    <NoticePage
      visible={visible}
      title={t(lang, 'common.eye_safety_title')}
      onDismiss={acknowledge}
      grabColor="rgba(0,0,0,0.45)"
      style={{ backgroundColor: tokens.color.green, paddingTop: top + 16, paddingBottom: bottom + 20 }}
      button={
        <Pressable accessibilityRole="button" onPress={acknowledge} style={styles.button}>
          <Text style={styles.buttonText}>{t(lang, 'common.eye_safety_ack')}</Text>
        </Pressable>
      }
    >
      <GlassesProtection size={168} />
      <FitText numberOfLines={3} style={styles.title} accessibilityRole="header">
        {t(lang, 'common.eye_safety_title')}
      </FitText>
      <Text style={styles.lead}>{t(lang, 'common.eye_safety_lead')}</Text>
      <View style={styles.rule} />
      <Text style={styles.body}>{t(lang, 'common.eye_safety_body')}</Text>
    </NoticePage>
  );
}

const styles = themed(() => ({
  title: {
    alignSelf: 'stretch',
    color: '#000000',
    fontSize: 28,
    fontWeight: '800',
    letterSpacing: 3,
    textAlign: 'center',
  },
  lead: { marginTop: 14, color: '#000000', fontSize: 17, fontWeight: '700', lineHeight: 24, textAlign: 'center' },
  rule: { width: 56, height: 3, marginVertical: 20, backgroundColor: 'rgba(0,0,0,0.5)' },
  body: { color: 'rgba(0,0,0,0.9)', fontSize: 14, lineHeight: 21, textAlign: 'center' },
  button: {
    minHeight: 54,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    backgroundColor: '#000000',
  },
  buttonText: { color: tokens.color.green, fontSize: 17, fontWeight: '700', letterSpacing: 1 },
}));
