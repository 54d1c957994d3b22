import { useNavigation } from '@react-navigation/native';
import { useCallback } from 'react';
import { Text, View } from 'react-native';
import { useSession } from '#/account/session';
import type { User } from '#/account/user';
import { logError } from '#/core/diagnostics/log';
import { isVisible, upcomingGames } from '#/games/games';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { LoadFailed } from '#/ui/display/LoadFailed';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { Screen } from '#/ui/page/Screen';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { GameCard } from './GameCard';
import { useReloadableGames } from './useReloadableGames';

export function Games() {
  const { lang, user, requireAuth } = useSession();
  return (
    <Screen title={t(lang, 'games.title')} subtitle={t(lang, 'games.subtitle')}>
      {user ? (
        <GameList user={user} lang={lang} />
      ) : (
        <View style={s.guest}>
          <View style={s.bar} />
          <Text style={s.guestTitle}>{t(lang, 'games.guest_title')}</Text>
          <Text style={s.paragraph}>{t(lang, 'games.guest_body')}</Text>
          <Button label={t(lang, 'base.guest_cta')} size="sm" onPress={() => requireAuth()} />
        </View>
      )}
    </Screen>
  );
}

async function visibleGames() {
  try {
    return (await upcomingGames()).games.filter(({ status }) => isVisible(status));
  } catch (error) {
    logError('games.list', error);
    throw error;
  }
}

function GameList({ user, lang }: { user: User; lang: string }) {
  const navigation = useNavigation();
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new user record can mean other games
  const load = useCallback(() => visibleGames(), [user]);
  const { data: games, loading, failed, reload } = useReloadableGames(load, []);

  if (loading) return <OpsLoader size={40} label={t(lang, 'common.loading')} style={s.loader} />;
  if (failed) return <LoadFailed text={t(lang, 'games.load_failed')} onRetry={reload} />;
  return (
    <>
      <Text style={s.count}>{`${t(lang, 'games.upcoming')} · ${games.length}`}</Text>
      {games.length === 0 && <Text style={s.paragraph}>{t(lang, 'games.empty')}</Text>}
      {games.map((game) => (
        <GameCard
          key={game.public_id}
          game={game}
          lang={lang}
          onPress={() => navigation.navigate('GameDetail', { publicId: game.public_id })}
        />
      ))}
    </>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    guest: {
      gap: 14,
      marginTop: 8,
      padding: 16,
      paddingTop: 20,
      overflow: 'hidden',
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.md,
    },
    bar: { position: 'absolute', top: 0, left: 0, right: 0, height: 3, backgroundColor: color.green },
    guestTitle: { ...textStyle.subtitle, letterSpacing: 2, color: color.fg },
    paragraph: { ...textStyle.paragraph, lineHeight: 21, color: color.dim },
    loader: { alignSelf: 'center', marginTop: 60 },
    count: { marginTop: 8, marginBottom: 12, ...textStyle.caption, letterSpacing: 2, color: color.dim },
  };
});
