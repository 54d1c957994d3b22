import { simulate } from '#/ballistics/trajectory';
import { toDeg } from '#/core/math';
import { near } from '#/sim/engine/testing/geometry';
import { len, type Vec3 } from '#/sim/engine/vectors';
import { jitterDir, residualSpin, ricochetArc } from './bounce';
import { shotParams } from './flight';
import { dragKFor, kineticArc } from './kineticArc';
import { pointAtTime } from './paths';
import { FACE_NORMAL_Z, RICOCHET_MATERIALS, reflect } from './surfaces';

const { plate } = RICOCHET_MATERIALS;

test.each([
  [20, 7],
  [70, 12.25],
  [200, 21],
])('a BB that meets a plate at %d m/s comes back at %d', (speedIn, speedOut) => {
  const arc = ricochetArc([0, 1, 0], [0, 0, -3], speedIn, FACE_NORMAL_Z, plate, { g: 0, jitterDeg: 6 });
  expect(pointAtTime(arc, 1)).toEqual(near([0, 1, speedOut]));
});

test('friction slows a grazing BB and sets it rolling', () => {
  expect(reflect([10, 0, 1], FACE_NORMAL_Z, plate)).toEqual(near([6.8, 0, 0]));
  expect(residualSpin([100, 0, 0], [10, 0, 0], [7, 0, 0], [0, 1, 0], 0.003, 0.5)).toEqual(near([50, 0, -1250]));
});

test.each([
  [1, 0.2999, 0.96374],
  [2, -0.3729, 0.99244],
])('shot %d always scatters the same way', (seed, turn, tilt) => {
  const out = jitterDir([0, 0, 5], seed, 6);
  const angles = [Math.atan2(out[0], out[2]), Math.asin(out[1] / 5)].map(toDeg);
  expect([...angles, len(out)]).toEqual(near([turn * 6, tilt * 6, 5], 5));
});

test('it skips off the ground once, unless it is too slow by then', () => {
  const contacts = (minSpeed: number) => kineticArc([0, 1, 0], [2, 0, 0], { minSpeed }).pts.filter(([, y]) => y === 0);
  expect(contacts(0.5)).toEqual([near([0.903, 0, 0], 2), near([1.196, 0, 0], 2)]);
  expect(contacts(1.8)).toHaveLength(1);
  expect(kineticArc([0, 0, 0], [2, 0, 0]).times.at(-1)).toBeCloseTo(1.5, 1);
});

test('with backspin and wind it flies as the ballistics engine has it', () => {
  const params = shotParams(0, 200, 0.6, 0, 0.2, { head: 1, cross: 3 }, 50);
  const { samples, spinRadps } = simulate(params);
  const { t, x, z, drift } = samples[Math.floor(samples.length / 4)];
  const dragK = dragKFor(0.2, 6, 1.199, 0.3);
  const velocity: Vec3 = [0, 0, -params.v0];
  const arc = kineticArc([0, 50, 0], velocity, {
    dragK,
    wind: [3, 0, 1],
    spin: [spinRadps, 0, 0],
    magnus: { kMag: dragK / 0.3, clSlope: 0.5, clMax: 0.35, rM: 0.003, tau: 10 },
  });
  expect(pointAtTime(arc, t)).toEqual(near([drift, 50 + z, -x], 2));
});
