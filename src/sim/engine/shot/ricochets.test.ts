import type { ShotPath, TargetKind } from '#/sim/engine/records';
import { testShotHit } from '#/sim/engine/targets/hitTests';
import { levelPath, near, targetOf } from '#/sim/engine/testing/geometry';
import { sub } from '#/sim/engine/vectors';
import { clipPathAtTime, flightTime } from './paths';
import { coarseRicochet, ricochetStore, spawnRicochetForHit, spawnRicochetForWall, stopRicochet } from './ricochets';
import { bbPosStore, fireBb, stopBb } from './tracer';

/** Arrives 15 m away after 0.3 s. */
const arriving = (x = 0, y = 1.2) => clipPathAtTime(levelPath(x, y), 0.3);
const firstStep = (arc: ShotPath | null) => (arc ? sub(arc.pts[1], arc.pts[0]) : []);
const shown = () => Object.values(ricochetStore.get());

beforeEach(() => {
  jest.useFakeTimers();
  Object.assign(globalThis, {
    requestAnimationFrame: (run: () => void) => setTimeout(run, 10),
    cancelAnimationFrame: clearTimeout,
  });
});

afterEach(() => {
  stopBb();
  stopRicochet();
  jest.useRealTimers();
});

test('one BB flies at a time, in real time, and vanishes at its impact', () => {
  fireBb(arriving(1));
  jest.advanceTimersByTime(100);
  expect(bbPosStore.get()).toEqual({ pos: near([1, 1.2, -5]) });
  fireBb(arriving(2));
  jest.advanceTimersByTime(250);
  expect(bbPosStore.get()).toEqual({ pos: near([2, 1.2, -12.5]) });
  jest.advanceTimersByTime(50);
  expect([bbPosStore.get(), jest.getTimerCount()]).toEqual([null, 0]);
});

test('a ricochet shows when the BB arrives, rests a moment and goes', () => {
  const changed = jest.fn();
  const unsubscribe = ricochetStore.subscribe(changed);
  const arc = spawnRicochetForWall(arriving(), undefined, 1, 0.2) as ShotPath;
  jest.advanceTimersByTime(290);
  expect(changed).not.toHaveBeenCalled();
  jest.advanceTimersByTime(10);
  expect(shown()).toEqual([{ pos: near([0, 1.2, -15]), r: expect.closeTo(0.024, 4) }]);
  jest.advanceTimersByTime(flightTime(arc) * 1000 + 50);
  expect(shown()[0].pos).toEqual(arc.pts.at(-1));
  jest.advanceTimersByTime(70);
  expect([shown(), jest.getTimerCount()]).toEqual([[], 0]);
  unsubscribe();
});

test('the fifth ricochet takes the place of the first, and stopping leaves nothing behind', () => {
  for (const x of [1, 2, 3, 4, 5]) spawnRicochetForWall(arriving(x), undefined, x, 0.2);
  fireBb(levelPath(0, 1));
  jest.advanceTimersByTime(300);
  expect(shown().map(({ pos }) => pos[0])).toEqual([2, 3, 4, 5]);
  stopRicochet();
  stopBb();
  expect([shown(), bbPosStore.get(), jest.getTimerCount()]).toEqual([[], null, 0]);
});

test('the surface decides where the BB goes and how fast', () => {
  const off = (kind: TargetKind, x: number, y: number) => {
    const target = targetOf(kind, 15, { base: kind === 'balloon' ? y : 0 });
    const hit = testShotHit(levelPath(x, y).pts, [target]);
    if (!hit) throw new Error('missed');
    return firstStep(spawnRicochetForHit(arriving(x, y), hit, target, 1, 0.2));
  };
  expect(off('balloon', 0, 2)).toEqual([]);
  expect(off('soldier', 0, 1.72)[1]).toBeGreaterThan(0.03);
  expect(off('soldier', -0.15, 1.3)[0]).toBeLessThan(-0.03);
  expect(off('range', 0, 1.2)[2]).toBeGreaterThan(4 * off('soldier', 0, 1.3)[2]);

  const offWall = (sound?: string) => firstStep(spawnRicochetForWall(arriving(), sound, 1, 0.2))[2];
  expect(offWall('sim.impact.plate') / offWall()).toBeCloseTo(0.38 / 0.3, 2);
  expect(spawnRicochetForWall(clipPathAtTime(arriving(), 0), undefined, 1, 0.2)).toBeNull();
});

test('backspin presses down a BB that comes back, and a cant turns that aside', () => {
  const after = (hopFrac: number, cantDeg: number) =>
    spawnRicochetForWall(arriving(), undefined, 1, 0.2, [0, 0, 0], { fps: 330, hopFrac, cantDeg })?.pts.at(30) ?? [
      NaN,
      NaN,
    ];
  expect(after(1, 0)[1]).toBeLessThan(after(0, 0)[1] - 0.005);
  expect(after(1, 90)[0]).toBeLessThan(after(0, 0)[0] - 0.005);
});

test('a thinned path keeps its end, once', () => {
  const { pts } = levelPath(0, 1);
  expect(coarseRicochet(pts.slice(0, 20))).toEqual([pts[0], pts[8], pts[16], pts[19]]);
  expect(coarseRicochet(pts.slice(0, 17))).toEqual([pts[0], pts[8], pts[16]]);
});
