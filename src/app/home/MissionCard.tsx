import { useNavigation } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { useSession } from '#/account/session';
import type { User } from '#/account/user';
import { logError } from '#/core/diagnostics/log';
import { type Game, missionGame, signupChanges, upcomingGames } from '#/games/games';
import { useLang } from '#/i18n/current';
import { fmtDateTime } from '#/i18n/dates';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { Press } from '#/ui/controls/Press';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

export function MissionCard({ user }: { user: User }) {
  const lang = useLang();
  const navigation = useNavigation();
  const [loading, setLoading] = useState(true);
  const [game, setGame] = useState<Game | null>(null);
  const { mode } = useSession();
  const [linked, setLinked] = useState(mode === 'online');
  const asked = useRef(0);

  const load = useCallback(async () => {
    asked.current += 1;
    const turn = asked.current;
    setLoading(true);
    const answer = await upcomingGames().catch((error) => void logError('base.games', error));
    // A slow answer from before a sign-up must not undo the one after it.
    if (turn !== asked.current) return;
    if (answer) setGame(missionGame(answer.games));
    setLinked(Boolean(answer));
    setLoading(false);
  }, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new user record can mean other games
  useEffect(() => void load(), [user, load]);
  useEffect(() => signupChanges.subscribe(load), [load]);

  return (
    <View>
      <Press
        accessibilityRole="button"
        disabled={!game}
        style={styles.card}
        onPress={() => game && navigation.navigate('GameDetail', { publicId: game.public_id, game })}
      >
        <View style={styles.head}>
          <Text style={styles.label}>{t(lang, 'base.mission_order')}</Text>
          {game && (
            <Text style={styles.status}>
              {t(lang, `games.status_${game.status}`)} · {t(lang, 'base.signed_up')}
            </Text>
          )}
        </View>
        {loading ? (
          <OpsLoader size={36} label={t(lang, 'common.loading')} style={styles.loader} />
        ) : game ? (
          <>
            <Text style={styles.title}>{game.title.toUpperCase()}</Text>
            <Text style={styles.facts}>
              {[game.field ?? '—', fmtDateTime(game.scheduled_at) ?? '—', game.mode].filter(Boolean).join(' · ')}
            </Text>
          </>
        ) : (
          <Text style={styles.facts}>{t(lang, linked ? 'base.no_mission' : 'games.load_failed')}</Text>
        )}
      </Press>
      <View style={styles.link}>
        <View style={[styles.dot, { backgroundColor: linked ? tokens.color.green : tokens.color.danger }]} />
        <Text style={styles.linkText}>{t(lang, linked ? 'base.link_established' : 'base.link_none')}</Text>
        <Press reach={10} accessibilityRole="button" onPress={load}>
          <Text style={styles.retry}>{t(lang, 'common.retry')}</Text>
        </Press>
      </View>
    </View>
  );
}

export function GuestCard() {
  const { lang, requireAuth } = useSession();
  return (
    <View style={[styles.card, styles.guest]}>
      <View style={styles.bar} />
      <Text style={styles.guestText}>{t(lang, 'base.guest_body')}</Text>
      <Button label={t(lang, 'base.guest_cta')} size="sm" onPress={() => requireAuth()} />
    </View>
  );
}

const styles = themed(() => ({
  card: {
    minHeight: 104,
    padding: 16,
    gap: 8,
    borderWidth: 1,
    borderColor: tokens.color.borderSoft,
    borderRadius: tokens.radius.md,
    backgroundColor: tokens.color.panel,
  },
  head: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  label: { color: tokens.color.dim, ...textStyle.caption, letterSpacing: 2 },
  status: { flexShrink: 1, color: tokens.color.green, ...textStyle.caption, letterSpacing: 1 },
  loader: { alignSelf: 'center' },
  title: { color: tokens.color.fg, ...textStyle.title, fontWeight: '700', letterSpacing: 1 },
  facts: { color: tokens.color.dim, ...textStyle.detail, lineHeight: 18 },
  link: { flexDirection: 'row', alignItems: 'center', gap: 8, marginTop: 10 },
  dot: { width: 7, height: 7 },
  linkText: { flex: 1, color: tokens.color.dim, ...textStyle.caption, letterSpacing: 1.5 },
  retry: { color: tokens.color.green, ...textStyle.detail },
  guest: { overflow: 'hidden', gap: 14, paddingTop: 20 },
  bar: { position: 'absolute', top: 0, left: 0, right: 0, height: 3, backgroundColor: tokens.color.green },
  guestText: { color: tokens.color.fg, fontSize: 14, lineHeight: 21 },
}));
