import { useNavigation } from '@react-navigation/native';
import { useMemo, useState } from 'react';
import { Text, View } from 'react-native';
import { logError } from '#/core/diagnostics/log';
import { fmtDist, fmtKmh } from '#/grouptrack/tracks/format';
import type { OperatorMetrics, TrackPoint } from '#/grouptrack/tracks/operators';
import { shareGpx } from '#/grouptrack/tracks/shareGpx';
import { deleteRecording } from '#/grouptrack/tracks/trackStore';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { showAlert } from '#/platform/view/alert';
import { Button } from '#/ui/controls/Button';
import { Segmented } from '#/ui/controls/choices';
import { inform } from '#/ui/dialogs/inform';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { useOneAtATime } from '#/ui/hooks/useWriting';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { operatorLabel } from './operatorLabel';
import { figuresInRange, RANGES, type Recording } from './recordings';
import { fmtMovingTime } from './timeTexts';
import { useRecording } from './useRecording';

interface Props {
  recording: Recording;
  onDeleted: () => void;
}

const asTheyAre = (points: TrackPoint[]) => points;

/** The inside of an open card. */
export function RecordingDetail({ recording, onDeleted }: Props) {
  const lang = useLang();
  const points = useRecording(recording.groupId, asTheyAre, 'grouptrack.points');
  const [range, setRange] = useState('all');
  const rows = useMemo(() => figuresInRange(points ?? [], range), [points, range]);

  if (!points) return <OpsLoader size={28} label={t(lang, 'common.loading')} style={s.loader} />;
  return (
    <View style={s.detail}>
      <Segmented
        options={RANGES.map(({ key, label }) => ({ value: key, label: t(lang, label) }))}
        value={range}
        onChange={setRange}
      />
      <SectionHeader label={t(lang, 'grouptrack.roster_title')} style={s.section} />
      {rows.map((row) => (
        <OperatorFigures key={row.pubkey} metrics={row} />
      ))}
      {rows.length === 0 && <Text style={s.empty}>{t(lang, 'grouptrack.range_empty')}</Text>}
      <Actions recording={recording} points={points} onDeleted={onDeleted} />
    </View>
  );
}

function OperatorFigures({ metrics }: { metrics: OperatorMetrics }) {
  const lang = useLang();
  return (
    <View style={s.operator}>
      <View style={s.who}>
        <View style={[s.dot, metrics.isSelf && s.ownDot]} />
        <Text numberOfLines={1} style={s.alias}>
          {operatorLabel(lang, metrics)}
        </Text>
      </View>
      <View style={s.stats}>
        <Stat label={t(lang, 'grouptrack.stat_distance')} value={fmtDist(metrics.distanceM)} />
        <Stat label={t(lang, 'grouptrack.stat_moving')} value={fmtMovingTime(metrics.movingSec)} />
        <Stat label={t(lang, 'grouptrack.stat_maxspd')} value={fmtKmh(metrics.maxSpeedMps)} />
        <Stat label={t(lang, 'grouptrack.stat_points')} value={String(metrics.pointCount)} />
      </View>
    </View>
  );
}

const Stat = ({ label, value }: { label: string; value: string }) => (
  <View style={s.stat}>
    <Text style={s.statLabel}>{label}</Text>
    <Text style={s.statValue}>{value}</Text>
  </View>
);

function Actions({ recording, points, onDeleted }: Props & { points: TrackPoint[] }) {
  const { groupId, name, firstT } = recording;
  const lang = useLang();
  const navigation = useNavigation();
  const [exporting, run] = useOneAtATime();
  const exportLabel = t(lang, 'grouptrack.tracks_export');

  const onExport = () =>
    run(async () => {
      const result = await shareGpx(points, name || t(lang, 'grouptrack.unnamed'), firstT, exportLabel);
      if (result.ok || result.reason === 'empty') return;
      inform(t(lang, 'grouptrack.tracks_title'), t(lang, 'grouptrack.export_unavailable'));
    });

  const remove = () => deleteRecording(groupId).then(onDeleted, (error) => logError('grouptrack.track.delete', error));
  const askToDelete = () =>
    showAlert(t(lang, 'grouptrack.track_delete_title'), t(lang, 'grouptrack.track_delete_body'), [
      { text: t(lang, 'common.cancel'), style: 'cancel' },
      { text: t(lang, 'grouptrack.track_delete'), style: 'destructive', onPress: remove },
    ]);

  return (
    <View style={s.actions}>
      <Button
        size="sm"
        label={t(lang, 'grouptrack.tracks_view')}
        style={s.action}
        onPress={() => navigation.navigate('GroupTrackMap', { groupId, name })}
      />
      <Button
        size="sm"
        variant="outline"
        label={exportLabel}
        busy={exporting}
        busyLook="faded"
        style={s.action}
        onPress={onExport}
      />
      <Button
        size="sm"
        variant="danger"
        label={t(lang, 'grouptrack.track_delete')}
        style={s.action}
        onPress={askToDelete}
      />
    </View>
  );
}

const s = themed(() => {
  const { color } = tokens;
  return {
    loader: { alignSelf: 'center', marginBottom: 16 },
    detail: { paddingHorizontal: 14, paddingBottom: 14 },
    section: { marginTop: 14, marginBottom: 2 },
    empty: { marginVertical: 14, ...textStyle.note, color: color.dim },
    operator: { gap: 8, paddingVertical: 12, borderBottomWidth: 1, borderBottomColor: color.borderSoft },
    who: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    dot: { width: 9, height: 9, backgroundColor: color.green },
    ownDot: { backgroundColor: color.ink },
    alias: { flex: 1, ...textStyle.item, color: color.fg },
    stats: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 8, paddingLeft: 17 },
    stat: { width: '50%', gap: 2 },
    statLabel: { ...textStyle.micro, letterSpacing: 1, color: color.dim },
    statValue: { ...textStyle.value, color: color.fg },
    actions: { flexDirection: 'row', gap: 8, marginTop: 14 },
    action: { flex: 1, paddingHorizontal: 6 },
  };
});
