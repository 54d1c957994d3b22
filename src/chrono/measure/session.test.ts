import type { DianaProfile } from '#/equipment/registry/acousticProfile';
import { firstTexts, type Run, readBench } from './bench';
import { emptied, NO_SESSION, type Session, started, summarise, withShot } from './session';
import { buildChronoTelemetry } from './telemetry';

const run: Run = { marcadoraId: 'm1', bench: readBench(firstTexts(0.2)), diameterMm: 6, opticalOffsetFps: null };

const shoot = (speeds: (number | null)[], from: Session = NO_SESSION) =>
  speeds.reduce((session, fps) => withShot(session, run, fps === null ? null : { fps, joules: 1, dtMs: 130 }), from);

test('the bench reads commas, and an offset that is no distance counts as 0', () => {
  const typed = { bbMassG: '0,25', distanceM: '7,5', tempC: '-3', phoneCm: '2,5', shotOffsetMs: '-1,5' };
  expect(readBench(typed)).toEqual({ bbMassG: 0.25, distanceM: 7.5, tempC: -3, phoneCm: 2.5, shotOffsetMs: -1.5 });
  for (const phoneCm of ['', 'x', '-20']) {
    expect(readBench({ ...typed, phoneCm, shotOffsetMs: '' })).toMatchObject({ phoneCm: 0, shotOffsetMs: 0 });
  }
});

test('a miss and a speed below 0 count as failed; rows outlast a new start, and a reset numbers them anew', () => {
  const session = shoot([330, null, -70, 331]);
  expect(session).toMatchObject({ detected: 4, failed: 2, rows: [{ n: 2, fps: 331 }, { n: 1 }] });
  expect(shoot([332], started(session))).toMatchObject({ detected: 1, failed: 0, rows: [{ n: 3 }, {}, {}] });
  expect(shoot([333], emptied(session)).rows).toMatchObject([{ n: 1, fps: 333 }]);
});

test.each<Partial<Run>>([
  { bench: { ...run.bench, distanceM: 15 } },
  { bench: { ...run.bench, shotOffsetMs: 2 } },
  { opticalOffsetFps: 10 },
  { diameterMm: 8 },
])('a reading with other figures begins a new session, a miss does not: %#', (other) => {
  const missed = withShot(shoot([330, 331]), { ...run, ...other }, null);
  expect(missed).toMatchObject({ run, rows: [{ n: 2 }, { n: 1 }] });
  const hit = withShot(missed, { ...run, ...other }, { fps: 300, joules: 1, dtMs: 140 });
  expect(hit).toMatchObject({ run: other, rows: [{ n: 1, fps: 300 }] });
});

test('the 51st reading pushes out the first', () => {
  const { rows } = shoot(Array(51).fill(330));
  expect([rows.length, rows[0].n, rows[49].n]).toEqual([50, 51, 2]);
});

test.each([
  { speeds: [300, 302, 304, 500], n: 4, meanFps: 351.5, dropped: 0, tooFew: true, inconsistent: false },
  { speeds: [300, 302, 304, 306, 500], n: 4, meanFps: 303, dropped: 1, tooFew: true, inconsistent: false },
  { speeds: [300, 301, 302, 303, 304, 305, 200, 400, 450, 500], n: 6, meanFps: 302.5, dropped: 4, inconsistent: false },
  { speeds: [300, 301, 302, 303, 304, 250, 200, 400, 450, 500], n: 5, meanFps: 302, dropped: 5, inconsistent: true },
])('of $speeds, $n are averaged', ({ speeds, n, meanFps, ...verdict }) => {
  expect(summarise(shoot(speeds).rows)).toMatchObject({ stats: { n, meanFps }, ...verdict });
});

test('telemetry thins a long sound to 256 values with both its ends, and rounds a short one', () => {
  const { rows } = shoot([330]);
  const clip = Array.from({ length: 648 }, (_, i) => i);
  const diana = { clip, impact: { template: [0.123456, 1] } } as DianaProfile;
  const { sound } = buildChronoTelemetry({
    ...summarise(rows),
    marcadoraId: 'm1',
    marcadora: null,
    diana,
    rows,
    states: {} as never,
    settings: run.bench,
  });
  expect(sound.diana?.clip).toHaveLength(256);
  expect(sound).toMatchObject({ marcadora: null, diana: { template: [0.1235, 1] } });
  expect([0, 1, 255].map((i) => sound.diana?.clip?.[i])).toEqual([0, 3, 647]);
});
