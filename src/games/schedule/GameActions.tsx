import { useNavigation } from '@react-navigation/native';
import { Text, View } from 'react-native';
import { getUser, requireAuth } from '#/account/session';
import { money } from '#/games/format';
import type { Game } from '#/games/games';
import { withdrawGame } from '#/games/signup/requests';
import { useLang } from '#/i18n/current';
import type { Lang } from '#/i18n/languages';
import { t } from '#/i18n/t';
import { showAlert } from '#/platform/view/alert';
import { Button } from '#/ui/controls/Button';
import { useWriting } from '#/ui/hooks/useWriting';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { DOT, standing } from './gameTexts';

/** In these, "Cancel" beside "Withdraw" would read as a second yes. */
const WITHDRAWING_IS_CANCELLING: Lang[] = ['es', 'ja', 'fi', 'ko', 'ru'];

/** A guest stands here who backed out of the sign-in when a session had ended, and could press for ever. */
const forMembers = (job: () => void) => () => (getUser() ? job() : requireAuth());

/** The user's part in a game: the way in, or the sign-up with its gear and the way out. */
export function GameActions({ game, refresh }: { game: Game; refresh: () => Promise<void> }) {
  const lang = useLang();
  const navigation = useNavigation();
  const [withdrawing, write] = useWriting('game.withdraw');
  const place = standing(game, lang);

  if (!place) {
    return (
      <View style={s.area}>
        {!game.signed && game.signup_open ? (
          <Button label={t(lang, 'games.signup')} onPress={() => navigation.navigate('SignupFlow', { game })} />
        ) : (
          <Text style={[s.box, s.closed]}>{t(lang, 'games.signups_closed')}</Text>
        )}
      </View>
    );
  }

  const withdraw = async () => {
    await withdrawGame(game.public_id);
    await refresh();
  };
  const stay = WITHDRAWING_IS_CANCELLING.includes(lang) ? 'games.no' : 'common.cancel';
  const askToWithdraw = () =>
    showAlert(t(lang, 'games.withdraw_confirm_title'), t(lang, 'games.withdraw_confirm_body'), [
      { text: t(lang, stay), style: 'cancel' },
      { text: t(lang, 'games.withdraw'), style: 'destructive', onPress: () => write(withdraw) },
    ]);
  const { signed_status, signed_loadout, reservation } = game;

  return (
    <View style={s.area}>
      <Text style={[s.standing, { color: place.color }]}>
        {place.label}
        {signed_loadout ? <Text style={s.loadout}>{DOT + t(lang, `games.loadout_${signed_loadout}`)}</Text> : null}
      </Text>
      {reservation && (
        <View style={s.box}>
          <Text style={s.gearLabel}>{t(lang, 'games.your_gear')}</Text>
          <Text style={s.gear}>
            {reservation.package ?? '—'}
            {reservation.price > 0 && DOT + money(reservation.price, game.pricing.currency)}
          </Text>
          {reservation.items.length > 0 && <Text style={s.items}>{reservation.items.join(' · ')}</Text>}
        </View>
      )}
      {signed_status === 'going' && game.rental.allowed && signed_loadout === 'rental' && (
        <Button
          label={t(lang, reservation ? 'games.modify_reservation' : 'games.reserve_gear')}
          disabled={withdrawing}
          onPress={forMembers(() => navigation.navigate('SignupFlow', { game, reserve: true }))}
        />
      )}
      <Button
        label={t(lang, 'games.withdraw')}
        variant="danger"
        busy={withdrawing}
        onPress={forMembers(askToWithdraw)}
      />
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    area: { gap: 12, marginTop: 26 },
    box: {
      gap: 4,
      padding: 14,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    closed: { textAlign: 'center', ...textStyle.data, letterSpacing: 2, color: color.dim },
    standing: { ...textStyle.heading, fontWeight: '700', letterSpacing: 1.5 },
    loadout: { ...textStyle.detail, fontWeight: '400', letterSpacing: 0, color: color.dim },
    gearLabel: { ...textStyle.caption, letterSpacing: 2, color: color.dim },
    gear: { ...textStyle.item, color: color.fg },
    items: { ...textStyle.note, color: color.dim },
  };
});
