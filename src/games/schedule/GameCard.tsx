import { Image, StyleSheet, Text, View } from 'react-native';
import { statusColor } from '#/games/format';
import type { Game } from '#/games/games';
import { fmtDateTime } from '#/i18n/dates';
import { t } from '#/i18n/t';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { capacityText, DOT, entryPrice, initials, rentalPrice, standing } from './gameTexts';
import { Pill } from './Pill';

function Price({ label, price }: { label: string; price: string | null }) {
  if (price === null) return null;
  return (
    <Text>
      {`${DOT}${label}\u00a0`}
      <Text style={s.strong}>{price}</Text>
    </Text>
  );
}

export function GameCard({ game, lang, onPress }: { game: Game; lang: string; onPress: () => void }) {
  const place = standing(game, lang);
  return (
    <Press accessibilityRole="button" style={({ pressed }) => [s.card, pressed && s.pressed]} onPress={onPress}>
      <View style={s.top}>
        <View aria-hidden style={s.logo}>
          {game.field_logo ? (
            <Image source={{ uri: game.field_logo }} resizeMode="cover" style={StyleSheet.absoluteFill} />
          ) : (
            <Text style={s.initials}>{initials(game)}</Text>
          )}
        </View>
        <View style={s.main}>
          <Text style={s.title}>{game.title}</Text>
          <Text numberOfLines={2} style={s.line}>
            <Text style={s.strong}>{game.field ?? t(lang, 'games.none')}</Text>
            {DOT + (fmtDateTime(game.scheduled_at) ?? t(lang, 'games.tbc'))}
            {game.mode ? DOT + game.mode : null}
          </Text>
          <Text numberOfLines={2} style={s.line}>
            {t(lang, 'games.slots')} <Text style={s.strong}>{game.players_count}</Text> / {capacityText(game, lang)}
            <Price label={t(lang, 'games.price_entry')} price={entryPrice(game, lang)} />
            <Price label={t(lang, 'games.price_rental')} price={rentalPrice(game)} />
          </Text>
          {game.reservation && (
            <Text numberOfLines={1} style={s.line}>
              {t(lang, 'games.your_gear')}: <Text style={s.gear}>{game.reservation.package ?? '—'}</Text>
            </Text>
          )}
        </View>
        <Text aria-hidden style={s.chevron}>
          ›
        </Text>
      </View>
      <View style={s.footer}>
        <Pill dotted label={t(lang, `games.status_${game.status}`)} color={statusColor(game.status)} />
        {place && <Pill {...place} />}
      </View>
    </Press>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    card: {
      marginBottom: 12,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.md,
    },
    pressed: { borderColor: color.green },
    top: { flexDirection: 'row', alignItems: 'center', gap: 10, padding: 10 },
    logo: {
      width: 56,
      height: 56,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      backgroundColor: color.panel2,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.xs,
    },
    initials: { ...textStyle.title, letterSpacing: 1, color: color.dim },
    main: { flex: 1, minWidth: 0, gap: 2 },
    title: { marginRight: 14, ...textStyle.heading, fontWeight: '700', color: color.fg },
    line: { ...textStyle.caption, lineHeight: 14, color: color.dim },
    strong: { fontWeight: '600', color: color.fg },
    gear: { color: color.green },
    // Beside the title only: on a narrow phone the lines below need all the width.
    chevron: { position: 'absolute', top: 6, right: 12, ...textStyle.headline, color: color.green },
    footer: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      gap: 8,
      padding: 10,
      borderTopWidth: 1,
      borderColor: color.borderSoft,
    },
  };
});
