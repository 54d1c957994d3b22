/** Times what the app does with a recording of 30 members over three hours, from SQLite's rows to the map's message. */
import { callsForFreshPage } from '#/grouptrack/map/pageCalls';
import { analyseRecording } from '#/grouptrack/replay/analysis';
import { mapEncounter, mapStops, mapTracks, playbackTracksOf } from '#/grouptrack/replay/layers';
import type { TrackPoint } from '#/grouptrack/tracks/operators';
import { COLUMNS, type PointRow, pointOf } from '#/grouptrack/tracks/pointRow';
import { composeRows } from '../../node_modules/expo-sqlite/build/paramUtils';
import { BIG_GAME, playGame } from '../samples/tracks/game';
import { report, reportTimes, timeOf } from './timing';

const NAMES = COLUMNS.split(', ');

/** Parsing it makes as many arrays, texts and numbers as SQLite's native side hands over. That side itself isn't timed. */
function asHandedOver(points: TrackPoint[]): string {
  const rows = points.map(
    (point): Record<string, unknown> => ({ hdg: 123.4, spd: 1.2, ...point, is_self: +point.isSelf }),
  );
  return JSON.stringify(rows.map((row) => NAMES.map((name) => row[name])));
}

const read = (handedOver: string) => composeRows<PointRow>(NAMES, JSON.parse(handedOver)).map(pointOf);

function open(points: TrackPoint[]): string {
  const { operators, encounters } = analyseRecording(points);
  const calls = callsForFreshPage({
    tracks: mapTracks(operators, {}, false),
    stops: mapStops(operators),
    encounters: encounters.map(mapEncounter),
    playbackTracks: playbackTracksOf(operators),
  });
  return JSON.stringify(calls);
}

// Members are heard every 15 s; the recorder would keep a point every 8 s at the most.
for (const stepSec of [15, 8]) {
  const points = playGame({ ...BIG_GAME, stepSec });
  const { operators, encounters } = analyseRecording(points);
  const found = `${points.length} points, ${mapStops(operators).length} stops, ${encounters.length} encounters`;
  report(`a point every ${stepSec} s`, found);
  const handedOver = asHandedOver(points);
  reportTimes('  rows to points', [timeOf(() => read(handedOver))]);
  reportTimes('  analysis', [timeOf(() => analyseRecording(points))]);
  reportTimes('  both, and the message to the map', [timeOf(() => open(read(handedOver)))]);
}
