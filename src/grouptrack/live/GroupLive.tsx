import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { useCallback, useEffect, useMemo, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { conf } from '#/core/conf';
import { BasemapSwitch, type OfferedBasemap } from '#/grouptrack/map/BasemapSwitch';
import type { MapFocus } from '#/grouptrack/map/contract';
import { RosterButton } from '#/grouptrack/map/RosterDrawer';
import { TacticalMap } from '#/grouptrack/map/TacticalMap';
import { type ActiveGroup, activeGroup } from '#/grouptrack/session/activeGroup';
import { end } from '#/grouptrack/session/manager';
import { hasPlace, type MemberMarker } from '#/grouptrack/session/snapshot';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { BackButton } from '#/ui/controls/BackButton';
import { Press } from '#/ui/controls/Press';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { confirmFirst } from './confirmFirst';
import { InviteQr } from './InviteQr';
import { Roster } from './Roster';
import { RecordingStrip, StatusBanner } from './strips';

const BASEMAPS = ['topo', 'satellite', 'dark'] as const;
const TUNING = { labelMax: conf.groupTrack.labelMaxVisible, cullPad: conf.groupTrack.cullPaddingPct };

/** Going back leaves the group running. The screen goes back by itself when the group has ended, for whatever reason. */
export function GroupLive() {
  const lang = useLang();
  const navigation = useNavigation();
  const group = activeGroup.use();
  useFocusEffect(
    useCallback(() => {
      if (!group) navigation.goBack();
    }, [group, navigation]),
  );

  if (group) return <RunningGroup key={group.invite.groupId} group={group} />;
  return (
    <View style={[s.screen, s.waiting]}>
      <OpsLoader size={48} label={t(lang, 'common.loading')} />
    </View>
  );
}

function RunningGroup({ group }: { group: ActiveGroup }) {
  const { feed, recorder, invite } = group;
  const lang = useLang();
  const navigation = useNavigation();
  const { top, bottom } = useSafeAreaInsets();
  const [snapshot, setSnapshot] = useState(() => feed.snapshot());
  const [stats, setStats] = useState(() => recorder.current());
  const [overlay, setOverlay] = useState<'roster' | 'qr' | null>(null);
  const [basemap, setBasemap] = useState<OfferedBasemap>('topo');
  const [focus, setFocus] = useState<MapFocus>();
  useEffect(() => feed.subscribe(setSnapshot), [feed]);
  useEffect(() => recorder.subscribe(setStats), [recorder]);
  const [leaving, setLeaving] = useState(false);

  const { self, members } = snapshot;
  const everyone = useMemo(() => (self ? [self, ...members] : members), [self, members]);
  const name = (snapshot.groupName || invite.name || '—').toUpperCase();
  const headcount = `${everyone.length} ${t(lang, 'grouptrack.in_group')}`;
  const isOwner = group.role === 'owner';
  const ending = isOwner ? 'finalise' : 'leave';
  const closeOverlay = () => setOverlay(null);

  async function leave(): Promise<void> {
    setLeaving(true);
    // At the same time: if the app is closed before a relay answers, it must not offer the way back, which would revive
    // the group.
    await Promise.all([isOwner && feed.closeGroup(), end()]);
  }

  const askToEnd = () => confirmFirst(ending, { logType: 'grouptrack.end' }, leave);
  const askToKick = ({ id, alias }: MemberMarker) =>
    confirmFirst('kick', { values: { alias }, logType: 'grouptrack.kick' }, () => feed.kick(id));

  function showOnMap(member: MemberMarker): void {
    closeOverlay();
    if (hasPlace(member)) setFocus({ lat: member.lat, lon: member.lon, n: (focus?.n ?? 0) + 1 });
  }

  return (
    <View style={[s.screen, { paddingTop: top, paddingBottom: bottom }]}>
      <View style={s.header}>
        <BackButton onPress={navigation.goBack} />
        <View style={s.titles}>
          <FitText accessibilityRole="header" style={s.name}>
            {name}
          </FitText>
          <FitText style={s.headcount}>{headcount}</FitText>
        </View>
        <RosterButton count={everyone.length} onPress={() => setOverlay('roster')} />
        <HeadButton
          label={t(lang, 'grouptrack.share_qr')}
          color={tokens.color.green}
          onPress={() => setOverlay('qr')}
        />
        <HeadButton
          label={t(lang, `grouptrack.${ending}`)}
          color={tokens.color.dangerInk}
          busy={leaving}
          onPress={askToEnd}
        />
      </View>
      <StatusBanner snapshot={snapshot} />
      <RecordingStrip stats={stats} groupRecording={snapshot.groupRecording} />
      <View style={s.map}>
        <TacticalMap members={everyone} basemap={basemap} focus={focus} tuning={TUNING} />
        <BasemapSwitch order={BASEMAPS} value={basemap} onChange={setBasemap} style={s.basemaps} />
      </View>
      <Roster
        visible={overlay === 'roster'}
        self={self}
        members={members}
        onPick={showOnMap}
        onKick={isOwner ? askToKick : undefined}
        onClose={closeOverlay}
      />
      <InviteQr visible={overlay === 'qr'} name={name} onClose={closeOverlay} />
    </View>
  );
}

interface HeadButtonProps {
  label: string;
  color: string;
  busy?: boolean;
  onPress: () => void;
}

function HeadButton({ label, color, busy, onPress }: HeadButtonProps) {
  return (
    <Press
      accessibilityRole="button"
      disabled={busy}
      style={[s.button, { borderColor: color }, busy && s.off]}
      onPress={onPress}
    >
      <FitText numberOfLines={2} style={[s.buttonLabel, { color }]}>
        {label}
      </FitText>
    </Press>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    screen: { flex: 1, backgroundColor: color.bg },
    waiting: { alignItems: 'center', justifyContent: 'center' },
    header: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      paddingTop: 14,
      paddingBottom: 12,
      paddingLeft: 14,
      paddingRight: 10,
    },
    titles: { flex: 1, minWidth: 0, marginLeft: -6 },
    name: { ...textStyle.value, color: color.fg },
    headcount: { marginTop: 2, ...textStyle.label, color: color.dim },
    button: {
      maxWidth: 82,
      minHeight: 36,
      justifyContent: 'center',
      paddingHorizontal: 7,
      borderWidth: 1,
      borderRadius: radius.sm,
    },
    buttonLabel: { ...textStyle.caption, fontWeight: '700', textAlign: 'center' },
    off: { opacity: 0.45 },
    map: { flex: 1 },
    basemaps: { position: 'absolute', top: 8, right: 8 },
  };
});
