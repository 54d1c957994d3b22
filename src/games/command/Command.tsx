import { useNavigation } from '@react-navigation/native';
import { memo, useEffect, useState } from 'react';
import { FlatList, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSession } from '#/account/session';
import { TacticalMap } from '#/grouptrack/map/TacticalMap';
import type { Lang } from '#/i18n/languages';
import { t } from '#/i18n/t';
import { listTuning } from '#/notifications/listTuning';
import { ServerNotice } from '#/notifications/ServerNotice';
import { FitText } from '#/platform/view/fitText';
import { DoubleTapGuard } from '#/ui/controls/DoubleTapGuard';
import { Press } from '#/ui/controls/Press';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { useOneAtATime } from '#/ui/hooks/useWriting';
import { Page } from '#/ui/page/Page';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import type { GameEvent, RosterEntry, Ruling } from './commandApi';
import { useLiveGame } from './useLiveGame';

const RULINGS: Ruling[] = ['warn', 'out'];

export function Command() {
  const { lang, user } = useSession();
  const navigation = useNavigation();
  const { bottom } = useSafeAreaInsets();
  const { game, loading, live, failure, retry, act } = useLiveGame();
  const { zones, positions, self, roster, events } = live;

  const messageButton = game && user?.role === 'organizer' && (
    <Press
      reach={4}
      accessibilityRole="button"
      style={s.message}
      onPress={() =>
        navigation.navigate('RosterBroadcast', { publicId: game.public_id, gameTitle: game.title, roster })
      }
    >
      <FitText numberOfLines={2} style={s.messageLabel}>
        {t(lang, 'messaging.open')}
      </FitText>
    </Press>
  );

  return (
    <Page
      layout="fill"
      title={t(lang, 'command.title')}
      subtitle={`${game?.title ?? '—'} · ${t(lang, 'command.subtitle')}`}
      action={messageButton}
      loading={loading}
    >
      <View style={s.map}>
        <TacticalMap zones={zones} positions={positions} self={self} />
        {/* Over the map: rows that moved aside for it would put another player under the finger. */}
        {failure && (
          <View style={s.notice}>
            <ServerNotice text={failure.refusal} onRetry={retry} />
          </View>
        )}
      </View>
      <FlatList
        {...listTuning}
        data={roster}
        keyExtractor={({ user_id }) => String(user_id)}
        renderItem={({ item }) => <RosterRow entry={item} lang={lang} onAct={act} />}
        contentContainerStyle={[s.list, { paddingBottom: bottom + 24 }]}
        ListHeaderComponent={<SectionHeader label={`${t(lang, 'command.roster')} · ${roster.length}`} style={s.head} />}
        ListFooterComponent={<FeedSection events={events} lang={lang} />}
      />
    </Page>
  );
}

interface RowProps {
  entry: RosterEntry;
  lang: Lang;
  onAct: (userId: number, kind: Ruling) => Promise<void>;
}

const RosterRow = memo(function RosterRow({ entry, lang, onAct }: RowProps) {
  const [busy, run] = useOneAtATime();
  const [taps, setTaps] = useState(0);
  // What has only just come under the finger may lie beneath the second tap of a double one, too.
  useEffect(() => setTaps(1), []);
  const shownName = entry.callsign ?? entry.name;

  function rule(kind: Ruling) {
    setTaps(taps + 1);
    void run(() => onAct(entry.user_id, kind));
  }

  // A quick server has answered before the second tap of a double one comes.
  return (
    <DoubleTapGuard layout={String(taps)} style={s.row}>
      <View style={s.who}>
        <Text numberOfLines={1} style={s.callsign}>
          {shownName}
        </Text>
        <Text numberOfLines={2} style={s.detail}>
          {entry.name} · {entry.role}
        </Text>
      </View>
      {RULINGS.map((kind) => (
        <Press
          key={kind}
          accessibilityRole="button"
          accessibilityLabel={`${t(lang, `command.${kind}`)} ${shownName}`}
          disabled={busy}
          style={[s.ruling, s[kind], busy && s.busy]}
          onPress={() => rule(kind)}
        >
          <Text style={[s.rulingLabel, s[`${kind}Ink`]]}>{t(lang, `command.${kind}`)}</Text>
        </Press>
      ))}
    </DoubleTapGuard>
  );
});

function FeedSection({ events, lang }: { events: GameEvent[]; lang: Lang }) {
  return (
    <>
      <SectionHeader label={t(lang, 'command.feed')} style={s.feedHead} />
      {events.length === 0 && <Text style={s.event}>{t(lang, 'command.no_events')}</Text>}
      {events.map(({ id, kind, target, detail }) => (
        <Text key={id} style={s.event}>
          · <Text style={s.warnInk}>{kind.toUpperCase()}</Text> {target} {detail ? `— ${detail}` : null}
        </Text>
      ))}
    </>
  );
}

const ROW_GAP = 7;

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    message: {
      maxWidth: 100,
      paddingHorizontal: 6,
      paddingVertical: 6,
      borderWidth: 1,
      borderColor: color.green,
      borderRadius: radius.sm,
    },
    messageLabel: { textAlign: 'center', ...textStyle.caption, letterSpacing: 0.5, color: color.green },
    map: { height: 200, overflow: 'hidden', borderTopWidth: 1, borderBottomWidth: 1, borderColor: color.borderSoft },
    notice: { position: 'absolute', top: 0, right: 0, left: 0, backgroundColor: color.bg },
    list: { padding: 16, gap: ROW_GAP },
    head: { marginTop: 0, marginBottom: 5 },
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      paddingHorizontal: 12,
      paddingVertical: 9,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    who: { flex: 1, minWidth: 0, gap: 2 },
    callsign: { ...textStyle.item, color: color.fg },
    detail: { ...textStyle.label, color: color.dim },
    ruling: { minWidth: 52, alignItems: 'center', padding: 9, borderWidth: 1, borderRadius: radius.xs },
    rulingLabel: { ...textStyle.label, letterSpacing: 1 },
    warn: { borderColor: '#5a4a1a' },
    out: { borderColor: color.danger },
    warnInk: { color: color.amber },
    outInk: { color: color.dangerInk },
    busy: { opacity: 0.45 },
    feedHead: { marginTop: 16 - ROW_GAP },
    event: { marginBottom: 6, ...textStyle.detail, color: color.dim },
  };
});
