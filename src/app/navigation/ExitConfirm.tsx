import { useEffect, useState } from 'react';
import { Modal, Pressable, StyleSheet, Text, View } from 'react-native';
import { navigationRef } from '#/core/navigation/routes';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { exitApp, onBackPress } from '#/platform/view/backHandler';
import { Button } from '#/ui/controls/Button';
import { themed, tokens } from '#/ui/theme';
import { useThemeVersion } from '#/ui/themeMode';

/** Below every layer that takes the back key for itself. */
const LAST = -1;

/** The end of the back key's road: one step back in the navigation, and on the first screen the question. */
export function ExitConfirm() {
  useThemeVersion();
  const lang = useLang();
  const [visible, setVisible] = useState(false);
  const hide = () => setVisible(false);

  useEffect(
    () =>
      onBackPress(() => {
        if (!navigationRef.isReady()) return false;
        if (navigationRef.canGoBack()) navigationRef.goBack();
        else setVisible((shown) => !shown);
        return true;
      }, LAST),
    [],
  );

  return (
    <Modal
      visible={visible}
      transparent
      statusBarTranslucent
      animationType="fade"
      aria-label={t(lang, 'common.exit_confirm_title')}
      tabIndex={-1}
      onRequestClose={hide}
    >
      <View style={styles.scrim}>
        <Pressable style={StyleSheet.absoluteFill} onPress={hide} accessible={false} tabIndex={-1} />
        <View style={styles.card}>
          <Text style={styles.title}>{t(lang, 'common.exit_confirm_title')}</Text>
          <Text style={styles.body}>{t(lang, 'common.exit_confirm_body')}</Text>
          <View style={styles.buttons}>
            <Button label={t(lang, 'common.cancel')} size="sm" onPress={hide} style={styles.button} />
            <Button
              label={t(lang, 'common.exit_confirm_quit')}
              variant="danger"
              size="sm"
              style={styles.button}
              onPress={() => {
                hide();
                exitApp();
              }}
            />
          </View>
        </View>
      </View>
    </Modal>
  );
}

const styles = themed(() => ({
  scrim: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 24, backgroundColor: 'rgba(0,0,0,0.72)' },
  card: {
    width: '100%',
    maxWidth: 380,
    padding: 22,
    borderWidth: 1,
    borderColor: tokens.color.border,
    borderRadius: tokens.radius.lg,
    backgroundColor: tokens.color.bg,
  },
  title: { color: tokens.color.fg, fontFamily: tokens.font.display, fontSize: 18, fontWeight: '700', letterSpacing: 1 },
  body: { marginTop: 10, marginBottom: 22, color: tokens.color.dim, fontSize: 14, lineHeight: 20 },
  buttons: { flexDirection: 'row', gap: 10 },
  button: { flex: 1 },
}));
