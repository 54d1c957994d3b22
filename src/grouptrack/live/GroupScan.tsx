import { StackActions, useNavigation } from '@react-navigation/native';
import { Suspense, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { decodeInvite, isInviteExpired } from '#/grouptrack/protocol/invite';
import { nowSec } from '#/grouptrack/tracks/time';
import { useLang } from '#/i18n/current';
import { type TextKey, t } from '#/i18n/t';
import { Preview, useCameraPermission } from '#/ui/camera/CameraModal';
import { Button } from '#/ui/controls/Button';
import { Page } from '#/ui/page/Page';
import { textStyle } from '#/ui/textStyle';
import { darkColors, themed, tokens } from '#/ui/theme';

export function GroupScan() {
  const lang = useLang();
  const navigation = useNavigation();
  const { permission, ask, fail } = useCameraPermission();
  const [error, setError] = useState<TextKey | null>(null);
  const handedOver = useRef(false);

  function onScan(text: string): void {
    if (handedOver.current) return;
    const invite = decodeInvite(text);
    if (!invite) setError('grouptrack.scan_invalid');
    else if (isInviteExpired(invite, nowSec())) setError('grouptrack.scan_expired');
    else {
      handedOver.current = true;
      navigation.dispatch(StackActions.replace('GroupConsent', { mode: 'join', invite }));
    }
  }

  return (
    <Page title={t(lang, 'grouptrack.scan_title')}>
      <Text style={s.hint}>{t(lang, 'grouptrack.scan_hint')}</Text>
      <View style={s.area}>
        {permission === 'granted' && (
          <>
            <Suspense>
              <Preview onQrCode={onScan} onFailure={fail} />
            </Suspense>
            <View style={s.reticle} />
          </>
        )}
        {permission !== null && permission !== 'granted' && (
          <View style={s.ask}>
            <Text style={s.reason}>{t(lang, 'grouptrack.scan_perm')}</Text>
            <Button label={t(lang, 'grouptrack.scan_grant')} onPress={ask} />
          </View>
        )}
      </View>
      {error && (
        <>
          <Text role="alert" style={s.error}>
            {t(lang, error)}
          </Text>
          <Button label={t(lang, 'common.retry')} variant="outline" onPress={() => setError(null)} />
        </>
      )}
    </Page>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    hint: { marginBottom: 16, ...textStyle.paragraph, lineHeight: 20, color: color.dim },
    area: {
      alignSelf: 'center',
      width: '100%',
      maxWidth: 480,
      aspectRatio: 1,
      justifyContent: 'center',
      overflow: 'hidden',
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
    },
    reticle: {
      position: 'absolute',
      inset: '15%',
      borderWidth: 2,
      // On a photo the light theme's green gets lost.
      borderColor: darkColors.green,
      pointerEvents: 'none',
    },
    ask: { gap: 16, padding: 24 },
    reason: { ...textStyle.paragraph, textAlign: 'center', color: color.fg },
    error: { marginVertical: 16, ...textStyle.paragraph, textAlign: 'center', color: color.dangerInk },
  };
});
