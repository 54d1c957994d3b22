import { useNavigation } from '@react-navigation/native';
import type { StackScreenProps } from '@react-navigation/stack';
import { useCallback, useRef } from 'react';
import { Text, View } from 'react-native';
import { logError } from '#/core/diagnostics/log';
import type { StackParams } from '#/core/navigation/routes';
import { FactRow } from '#/games/FactRow';
import { fmtFriendly, statusColor } from '#/games/format';
import { asGame, type Game, upcomingGames } from '#/games/games';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Press } from '#/ui/controls/Press';
import { LoadFailed } from '#/ui/display/LoadFailed';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { Page } from '#/ui/page/Page';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { GameActions } from './GameActions';
import { capacityText, entryPrice, rentalPrice, signupWindow } from './gameTexts';
import { Pill } from './Pill';
import { useReloadableGames } from './useReloadableGames';

export function GameDetail({ route: { params } }: StackScreenProps<StackParams, 'GameDetail'>) {
  const id = params?.publicId ?? params?.public_id ?? '';
  // A tap on a notification can give the open screen another game.
  return <GamePage key={id} id={id} given={asGame(params?.game)} />;
}

function useGame(id: string, given: Game | null) {
  const known = useRef(given);
  const load = useCallback(async () => {
    try {
      const { games } = await upcomingGames();
      known.current = games.find(({ public_id }) => public_id === id) ?? known.current;
      return known.current;
    } catch (error) {
      logError('game.detail.refresh', error);
      throw error;
    }
  }, [id]);
  return useReloadableGames(load, given);
}

function GamePage({ id, given }: { id: string; given: Game | null }) {
  const lang = useLang();
  const { data: game, loading, failed, reload } = useGame(id, given);
  // A notification can outlive its game, and waiting would not bring it back.
  const failure = !loading && (failed || !game) && (
    <LoadFailed text={t(lang, 'games.load_failed')} onRetry={reload} style={game && s.stale} />
  );

  if (!game) {
    return (
      <Page title={t(lang, 'games.title')}>
        {failure || <OpsLoader size={40} label={t(lang, 'common.loading')} style={s.loader} />}
      </Page>
    );
  }
  const status = <Pill label={t(lang, `games.status_${game.status}`)} color={statusColor(game.status)} />;
  return (
    <Page title={game.title} action={status}>
      {failure}
      {game.field ? <FieldCard name={game.field} publicId={game.field_public_id} /> : null}
      <Text style={s.mode}>
        {game.mode ?? t(lang, 'games.none')}
        {game.style ? ` · ${game.style}` : null}
      </Text>
      <Text style={s.date}>{fmtFriendly(game.scheduled_at, lang) ?? t(lang, 'games.tbc')}</Text>
      <Facts game={game} />
      <GameActions game={game} refresh={reload} />
    </Page>
  );
}

function FieldCard({ name, publicId }: { name: string; publicId: string | null }) {
  const lang = useLang();
  const navigation = useNavigation();
  const texts = (
    <View style={s.fieldTexts}>
      <Text style={s.where}>{t(lang, 'games.sec_where')}</Text>
      <Text numberOfLines={2} style={s.fieldName}>
        {name}
      </Text>
    </View>
  );
  if (!publicId) return <View style={s.field}>{texts}</View>;
  return (
    <Press accessibilityRole="button" style={s.field} onPress={() => navigation.navigate('FieldDetail', { publicId })}>
      {texts}
      <Text style={s.fieldLink}>{t(lang, 'games.view_field')}</Text>
      <Text aria-hidden style={s.chevron}>
        ›
      </Text>
    </Press>
  );
}

function Facts({ game }: { game: Game }) {
  const lang = useLang();
  const { rental } = game;
  const { require_team, min_age } = game.eligibility;
  const entryFee = entryPrice(game, lang);
  const rentalFee = rentalPrice(game);
  return (
    <>
      <SectionHeader label={t(lang, 'games.sec_when')} />
      <FactRow label={t(lang, 'games.f_ends')} value={fmtFriendly(game.ends_at, lang)} />
      <Text style={[s.window, game.signup_open && s.open]}>{signupWindow(game, lang)}</Text>

      <SectionHeader label={t(lang, 'games.sec_slots')} />
      <FactRow label={t(lang, 'games.f_capacity')} value={`${game.players_count} / ${capacityText(game, lang)}`} />
      <FactRow
        label={t(lang, 'games.f_rental_slots')}
        value={rental.allowed && `${rental.count} / ${rental.capacity}`}
      />

      {(entryFee !== null || rentalFee !== null) && <SectionHeader label={t(lang, 'games.sec_pricing')} />}
      <FactRow label={t(lang, 'games.price_entry')} value={entryFee} />
      <FactRow label={t(lang, 'games.price_rental')} value={rentalFee} />

      {(require_team || min_age !== null) && (
        <>
          <SectionHeader label={t(lang, 'games.sec_requirements')} />
          <FactRow label={t(lang, 'games.f_min_age')} value={min_age} />
          <FactRow label={t(lang, 'games.f_require_team')} value={t(lang, require_team ? 'games.yes' : 'games.no')} />
        </>
      )}
    </>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    loader: { alignSelf: 'center', marginTop: 60 },
    stale: { marginTop: 0, marginBottom: 24 },
    field: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      marginBottom: 18,
      padding: 14,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.md,
    },
    fieldTexts: { flex: 1, gap: 4 },
    where: { ...textStyle.caption, letterSpacing: 2, color: color.dim },
    fieldName: { ...textStyle.heading, color: color.fg },
    fieldLink: { ...textStyle.detail, color: color.green },
    chevron: { ...textStyle.headline, color: color.green },
    mode: { ...textStyle.detail, letterSpacing: 2, textTransform: 'uppercase', color: color.dim },
    date: { marginTop: 4, fontFamily: font.display, fontSize: 28, fontWeight: '700', color: color.fg },
    window: { marginTop: 10, ...textStyle.data, color: color.dim },
    open: { color: color.green },
  };
});
