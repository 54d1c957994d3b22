import { memo } from 'react';
import { FlatList, Text, View } from 'react-native';
import { operatorName } from '#/grouptrack/tracks/operators';
import { activityFromStops } from '#/grouptrack/tracks/stops';
import type { TimeWindow } from '#/grouptrack/tracks/time';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import type { OperatorEntry } from './analysis';
import { fmtClock } from './timeTexts';
import { fractionAt, type Playback } from './usePlayback';

const STOP_COLOR = 'rgba(217,164,65,0.45)';
const LABEL_WIDTH = 84;

const percentAt = (t: number, { fromT, toT }: TimeWindow) => 100 * fractionAt(t, fromT, toT);

interface Props {
  operators: readonly OperatorEntry[];
  /** Of the whole recording, whoever is shown. */
  span: TimeWindow;
  time: Playback['time'];
}

/** Thirty operators make a thousand segments, too many to draw again at each move of the scrubber. */
export const Timeline = memo(function Timeline({ operators, span, time }: Props) {
  const axis = { fromT: span.fromT, toT: Math.max(span.toT, span.fromT + 1) };
  return (
    <View style={s.panel}>
      <View style={s.axis}>
        <Text style={s.tick}>{fmtClock(0)}</Text>
        <Text style={s.tick}>{fmtClock(axis.toT - axis.fromT)}</Text>
      </View>
      <View>
        <FlatList
          data={operators}
          keyExtractor={({ track }) => track.pubkey}
          renderItem={({ item }) => <Row operator={item} axis={axis} />}
          showsVerticalScrollIndicator={false}
          style={s.rows}
        />
        <Playhead time={time} axis={axis} />
      </View>
    </View>
  );
});

function Row({ operator: { track, color, stops }, axis }: { operator: OperatorEntry; axis: TimeWindow }) {
  const { points } = track;
  return (
    <View style={s.row}>
      <View style={s.label}>
        <View style={[s.swatch, { backgroundColor: color }]} />
        <Text numberOfLines={1} style={s.alias}>
          {operatorName(track)}
        </Text>
      </View>
      <View style={s.bar}>
        {activityFromStops(points[0].t, points[points.length - 1].t, stops).map(({ fromT, toT, state }) => {
          const left = percentAt(fromT, axis);
          const width = percentAt(toT, axis) - left;
          const backgroundColor = state === 'move' ? color : STOP_COLOR;
          return <View key={fromT} style={[s.segment, { left: `${left}%`, width: `${width}%`, backgroundColor }]} />;
        })}
      </View>
    </View>
  );
}

function Playhead({ time, axis }: { time: Playback['time']; axis: TimeWindow }) {
  const t = time.use()?.t ?? axis.fromT;
  return (
    <View style={s.overBars}>
      <View style={[s.playhead, { left: `${percentAt(t, axis)}%` }]} />
    </View>
  );
}

const s = themed(() => {
  const { color } = tokens;
  return {
    panel: { paddingHorizontal: 12, paddingVertical: 8, borderTopWidth: 1, borderTopColor: color.borderSoft },
    axis: { flexDirection: 'row', justifyContent: 'space-between', marginBottom: 4, marginLeft: LABEL_WIDTH },
    tick: { ...textStyle.micro, color: color.dim },
    rows: { maxHeight: 132 },
    row: { flexDirection: 'row', alignItems: 'center', height: 20 },
    label: { flexDirection: 'row', alignItems: 'center', gap: 6, width: LABEL_WIDTH, paddingRight: 6 },
    swatch: { width: 8, height: 8, borderRadius: 2 },
    alias: { flex: 1, ...textStyle.caption, color: color.fg },
    bar: { flex: 1, height: 10, backgroundColor: color.panel2 },
    segment: { position: 'absolute', height: '100%', minWidth: 1 },
    overBars: { position: 'absolute', top: 0, right: 0, bottom: 0, left: LABEL_WIDTH, pointerEvents: 'none' },
    playhead: { position: 'absolute', width: 2, height: '100%', marginLeft: -1, backgroundColor: color.green },
  };
});
