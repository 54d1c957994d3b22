import { calmLane, type Lane, makeLane, record } from './lane';
import { calibrate, measure } from './session';

const plate = {
  db: -26,
  modes: [
    { hz: 1900, gain: 0.8, fadeS: 0.04 },
    { hz: 3400, gain: 1, fadeS: 0.04 },
  ],
};
const motor = (leadS: number) => ({ leadS, db: -18, meshHz: 1400 });
const slide = { afterS: 0.095, db: 0, modes: [{ hz: 3300, gain: 0.6, fadeS: 0.003 }] };

test.each<[string, Partial<Lane> & { pauseS?: number }]>([
  ['a motor that trips the detector early, at 5 m', { motor: motor(0.075), d: 5 }],
  ['a tired battery', { motor: motor(0.14) }],
  ['a slide as loud as the shot, near the pitch of the plate', { motor: null, slide, d: 14 }],
  ['an echo before the strike, at 20 m', { echo: { afterS: 0.2, db: -12 }, d: 20, rate: 48000 }],
  ['wind and voices louder than the plate', { windDb: -22, voicesDb: -24 }],
  ['a plate that rings through the whole window', { plate: { db: -26, modes: [{ hz: 3400, gain: 1, fadeS: 0.45 }] } }],
  ['the next shot inside the window', { pauseS: 0.7 }],
])('every hit is read and no miss is: %s', (_, { pauseS, ...given }) => {
  const lane = calmLane({ plate, echo: null, hissDb: -58, reverbS: 0.025, ...given });
  const profiles = calibrate(lane);
  const { resonanceHz } = profiles.diana.impact;
  expect(Math.min(...plate.modes.map(({ hz }) => Math.abs(hz - resonanceHz)))).toBeLessThan(20);

  const recording = record(lane, { hits: [true, false, true, true], pauseS });
  const errors = measure(lane, recording, profiles).map(
    ({ reading }, n) => reading && reading.fps / recording.shots[n].fps - 1,
  );
  // Within 2 %.
  const right = expect.closeTo(0, 1.4);
  expect(errors).toEqual([right, null, right, right]);
});

test('a sound unlike the learned shot is not searched', () => {
  const lane = calmLane({ motor: null });
  const profiles = calibrate(lane);
  const whistle = { ...lane.report, modes: [{ hz: 5000, gain: 20, fadeS: 0.02 }] };
  expect(measure(lane, record({ ...lane, report: whistle }, { hits: [true, true] }), profiles)).toEqual([]);
});

test.each([
  ['under the slide', 45, { d: 12 }],
  ['that a clack just before it hides', 117, {}],
])('a strike %s gives no reading rather than a wrong one', (_, seed, calibratedAt) => {
  const profiles = calibrate(makeLane(seed, calibratedAt));
  const lane = makeLane(seed);
  const recording = record(lane, { hits: Array(10).fill(true), take: 3 });
  const wrong = measure(lane, recording, profiles).filter(
    ({ reading }, n) => reading && Math.abs(reading.fps / recording.shots[n].fps - 1) > 0.05,
  );
  expect(wrong).toEqual([]);
});
