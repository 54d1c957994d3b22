import { useNavigation } from '@react-navigation/native';
import { Image, View } from 'react-native';
import { AvatarRing, IdentitySummary, initialsOf } from '#/account/profile/identity';
import { useSession } from '#/account/session';
import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import { EXTRA_WORDS } from '#/i18n/extraWords';
import { t } from '#/i18n/t';
import { AlertCarousel } from '#/notifications/alerts/AlertCarousel';
import { share } from '#/platform/sharing/share';
import { Press } from '#/ui/controls/Press';
import { inform } from '#/ui/dialogs/inform';
import { IconShare } from '#/ui/icons';
import { Screen } from '#/ui/page/Screen';
import { themed, tokens } from '#/ui/theme';
import appIcon from '../../../assets/brand/icon.png';
import { GuestCard, MissionCard } from './MissionCard';
import { ToolTiles } from './ToolTiles';

export function Base() {
  const { lang, user } = useSession();
  const navigation = useNavigation();

  const shareApp = async () => {
    const message = `${t(lang, 'base.share_msg')} ${conf.app.shareUrl}`;
    const outcome = await share.text(message).catch((error) => logError('base.share', error));
    if (outcome === 'copied') inform(t(lang, 'equipment.transfer_backup_done'), message);
  };

  return (
    <Screen
      lead={
        user && (
          <IdentitySummary
            compact
            user={user}
            lang={lang}
            avatar={<AvatarRing size={44} uri={user.avatar} initials={initialsOf(user)} />}
            onPress={() => navigation.navigate('ProfileComplete')}
          />
        )
      }
      center={<Image source={appIcon} style={styles.icon} accessibilityLabel="Halvorex" />}
      action={
        <Press reach={10} accessibilityRole="button" accessibilityLabel={EXTRA_WORDS[lang].share} onPress={shareApp}>
          <IconShare color={tokens.color.green} size={24} />
        </Press>
      }
    >
      <View style={styles.content}>
        {user ? <MissionCard user={user} /> : <GuestCard />}
        <AlertCarousel />
        <ToolTiles />
      </View>
    </Screen>
  );
}

const styles = themed(() => ({
  icon: { width: 92, height: 92, borderRadius: tokens.radius.lg },
  content: { gap: 18, paddingTop: 14 },
}));
