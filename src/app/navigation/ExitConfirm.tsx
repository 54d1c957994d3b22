import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { navigationRef } from '#/core/navigation/routes';
import { useLang } from '#/i18n/current';
import { EXTRA_WORDS } from '#/i18n/extraWords';
import { t } from '#/i18n/t';
import { exitApp, onBackPress } from '#/platform/view/backHandler';
import { Button } from '#/ui/controls/Button';
import { Dialog } from '#/ui/dialogs/Dialog';
import { textStyle } from '#/ui/textStyle';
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
    <Dialog
      form="card"
      visible={visible}
      label={t(lang, 'common.exit_confirm_title')}
      onClose={hide}
      closesOnBackdrop
      margin={24}
      style={styles.card}
    >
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
            exitApp(EXTRA_WORDS[lang].closed);
          }}
        />
      </View>
    </Dialog>
  );
}

const styles = themed(() => ({
  card: { maxWidth: 380, padding: 22, borderColor: tokens.color.border },
  title: { color: tokens.color.fg, ...textStyle.subtitle, fontWeight: '700', letterSpacing: 1 },
  body: { marginTop: 10, marginBottom: 22, color: tokens.color.dim, fontSize: 14, lineHeight: 20 },
  buttons: { flexDirection: 'row', gap: 10 },
  button: { flex: 1 },
}));
