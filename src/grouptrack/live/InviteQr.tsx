import { Text, View } from 'react-native';
import QRCode from 'react-native-qrcode-svg';
import { logError } from '#/core/diagnostics/log';
import { activeInviteUri } from '#/grouptrack/session/manager';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Dialog } from '#/ui/dialogs/Dialog';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

const SIDE = 220;

/** An invite from elsewhere may be too long for a code. */
const onError = (error: unknown) => logError('grouptrack.qr', error);

export function InviteQr({ visible, name, onClose }: { visible: boolean; name: string; onClose: () => void }) {
  const lang = useLang();
  const uri = activeInviteUri();
  return (
    <Dialog form="viewer" visible={visible} label={t(lang, 'grouptrack.share_qr')} onClose={onClose}>
      <View style={s.card}>
        <Text numberOfLines={2} style={s.name}>
          {name}
        </Text>
        {uri && (
          <View style={s.margin}>
            <QRCode value={uri} size={SIDE} color="#000000" backgroundColor="#ffffff" onError={onError} />
          </View>
        )}
        <Text style={s.hint}>{t(lang, 'grouptrack.qr_hint')}</Text>
      </View>
    </Dialog>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    card: {
      width: 296,
      alignItems: 'center',
      gap: 16,
      padding: 24,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.green,
      borderRadius: radius.lg,
    },
    name: { ...textStyle.subtitle, letterSpacing: 1, textAlign: 'center', color: color.green },
    margin: { padding: 12, backgroundColor: '#ffffff' },
    hint: { ...textStyle.note, lineHeight: 18, textAlign: 'center', color: color.dim },
  };
});
