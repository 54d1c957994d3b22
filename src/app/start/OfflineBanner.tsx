import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSession } from '#/account/session';
import { useStageOpen } from '#/core/navigation/stage';
import { useOnline } from '#/core/online';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { useThemeVersion } from '#/ui/themeMode';

export function OfflineBanner() {
  useThemeVersion();
  const { top } = useSafeAreaInsets();
  const { lang, status, mode } = useSession();
  const online = useOnline();
  const stageOpen = useStageOpen();
  const serverUnreachable = status === 'in' && mode === 'offline';

  if (stageOpen || (online && !serverUnreachable)) return null;
  return (
    <View style={[styles.strip, { top }]} accessibilityRole="alert">
      <FitText style={styles.text}>{t(lang, online ? 'common.offline_mode' : 'common.offline')}</FitText>
    </View>
  );
}

const styles = themed(() => ({
  strip: {
    position: 'absolute',
    left: 0,
    right: 0,
    paddingHorizontal: 8,
    backgroundColor: tokens.color.danger,
    pointerEvents: 'none',
  },
  // As low as the free space above the screens' headings.
  text: {
    textAlign: 'center',
    color: '#ffffff',
    ...textStyle.caption,
    lineHeight: 13,
    fontWeight: '700',
    letterSpacing: 1.2,
  },
}));
