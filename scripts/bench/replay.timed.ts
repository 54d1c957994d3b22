/** Times what the app does between reading a recording of 30 members over three hours and handing it to the map. */
import { callsForFreshPage } from '#/grouptrack/map/pageCalls';
import { analyseRecording } from '#/grouptrack/replay/analysis';
import { mapEncounter, mapStops, mapTracks, playbackTracksOf } from '#/grouptrack/replay/layers';
import type { TrackPoint } from '#/grouptrack/tracks/operators';
import { BIG_GAME, playGame } from '../samples/tracks/game';
import { report, reportTimes, timeOf } from './timing';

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
  reportTimes('  analysis', [timeOf(() => analyseRecording(points))]);
  reportTimes('  with the message to the map', [timeOf(() => open(points))]);
}
