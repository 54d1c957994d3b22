import type { StackScreenProps } from '@react-navigation/stack';
import { useEffect, useMemo, useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { StackParams } from '#/core/navigation/routes';
import { RosterButton } from '#/grouptrack/map/RosterDrawer';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Press } from '#/ui/controls/Press';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { Page } from '#/ui/page/Page';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { analyseRecording, type Replay } from './analysis';
import { ReplayMap } from './ReplayMap';
import { ReplayRoster } from './ReplayRoster';
import { Timeline } from './Timeline';
import { Transport } from './Transport';
import { usePlayback } from './usePlayback';
import { useRecording } from './useRecording';

export function GroupTrackMap({ route, navigation }: StackScreenProps<StackParams, 'GroupTrackMap'>) {
  const { groupId, name } = route.params ?? {};
  useEffect(() => {
    if (!groupId) navigation.goBack();
  }, [groupId, navigation]);
  return groupId ? <Loading key={groupId} groupId={groupId} name={name} /> : null;
}

function Loading({ groupId, name }: StackParams['GroupTrackMap']) {
  const lang = useLang();
  const replay = useRecording(groupId, analyseRecording, 'grouptrack.map');
  if (replay) return <ReplayPage replay={replay} name={name} />;
  return (
    <View style={s.loading}>
      <OpsLoader size={48} label={t(lang, 'common.loading')} />
    </View>
  );
}

function ReplayPage({ replay: { operators, encounters, span }, name }: { replay: Replay; name: string }) {
  const lang = useLang();
  const { bottom } = useSafeAreaInsets();
  const playback = usePlayback();
  const [isolated, setIsolated] = useState<string | null>(null);
  const [rosterOpen, setRosterOpen] = useState(false);
  const [timelineShown, setTimelineShown] = useState(false);
  const shown = useMemo(
    () => operators.filter(({ track }) => isolated === null || track.pubkey === isolated),
    [operators, isolated],
  );

  const isolate = (pubkey: string | null) => {
    if (pubkey === isolated) return;
    setIsolated(pubkey);
    playback.forget();
  };

  const headcount = `${operators.length} ${t(lang, 'grouptrack.tracks_ops')}`;
  const actions = (
    <>
      {isolated !== null && (
        <Press accessibilityRole="button" style={s.button} onPress={() => isolate(null)}>
          <Text style={s.all}>{t(lang, 'grouptrack.map_all')}</Text>
        </Press>
      )}
      <Press
        accessibilityRole="switch"
        aria-checked={timelineShown}
        style={[s.button, timelineShown && s.lit]}
        onPress={() => setTimelineShown(!timelineShown)}
      >
        <Text style={[s.glyph, timelineShown && s.litGlyph]}>▤</Text>
      </Press>
      <RosterButton count={operators.length} onPress={() => setRosterOpen(true)} />
    </>
  );

  return (
    <Page
      layout="fill"
      title={(name || t(lang, 'grouptrack.unnamed')).toUpperCase()}
      subtitle={isolated === null ? headcount : t(lang, 'grouptrack.map_isolated')}
      action={actions}
    >
      <ReplayMap shown={shown} encounters={encounters} playback={playback} />
      <View style={{ paddingBottom: bottom }}>
        {timelineShown && span && <Timeline operators={shown} span={span} time={playback.time} />}
        {shown.length > 0 && <Transport playback={playback} />}
      </View>
      <ReplayRoster
        visible={rosterOpen}
        operators={operators}
        isolated={isolated}
        onIsolate={isolate}
        onClose={() => setRosterOpen(false)}
      />
    </Page>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    loading: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: color.bg },
    button: {
      minWidth: 40,
      height: 36,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: 6,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
    },
    all: { ...textStyle.label, letterSpacing: 1, color: color.green },
    glyph: { ...textStyle.heading, color: color.dim },
    lit: { borderColor: color.amber },
    litGlyph: { color: color.amber },
  };
});
