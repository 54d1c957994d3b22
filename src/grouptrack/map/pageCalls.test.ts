import type { TacticalMapProps } from './contract';
import { callsForChange, callsForFreshPage } from './pageCalls';

const shown: TacticalMapProps = {
  members: [],
  tuning: { labelMax: 60, cullPad: 0.25 },
  playbackTracks: [],
  playback: { playing: true, speed: 60 },
  seek: { t: 5, n: 1 },
  focus: { lat: 1, lon: 2, n: 1 },
  reset: 0,
};
const LAYERS = 'setTuning setBasemap setData setMembers setHeat setStops setEncounters setTracks';
const names = (calls: [string, ...unknown[]][]) => calls.map(([name]) => name).join(' ');

test.each<[TacticalMapProps, string]>([
  [{ tuning: { labelMax: 60, cullPad: 0.25 }, playback: { playing: true, speed: 60 } }, ''],
  [{ seek: { t: 9, n: 1 }, focus: { lat: 9, lon: 9, n: 1 } }, ''],
  [{ seek: { t: 5, n: 2 }, focus: { lat: 1, lon: 2, n: 2 } }, 'playbackSeek focusOn'],
  [{ playback: { playing: false, speed: 10 }, reset: 1 }, 'playbackPause playbackSpeed playbackStop'],
  [{ tuning: { labelMax: 5, cullPad: 0.25 } }, LAYERS],
  [{ members: [], playbackTracks: [] }, `${LAYERS} playbackLoad playbackSpeed`],
])('%j sends "%s"', (change, expected) => {
  expect(names(callsForChange(shown, { ...shown, ...change }))).toBe(expected);
});

test('a page that loads anew gets the data, but no old orders', () => {
  expect(names(callsForFreshPage(shown))).toBe(`${LAYERS} playbackLoad playbackSpeed`);
});
