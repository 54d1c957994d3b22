import { BB_MASSES, energyJ, mpsForEnergy } from './physics';
import {
  coach,
  effectiveRangeM,
  flatHopFraction,
  flatShotAdvice,
  metrics,
  muzzleFlatHopFraction,
  solveLaunchAngle,
  type TrajectoryMetrics,
  targetHopFraction,
} from './solvers';
import { dropAt, energyAt, heightAt, type ShotParams, simulate } from './trajectory';

const shot: ShotParams = {
  v0: 100.584,
  massG: 0.2,
  diameterMm: 6,
  hopFraction: 0.3,
  inclineDeg: 0,
  launchHeightM: 1.5,
  sightHeightM: 0.025,
  zeroM: 30,
  atmos: { tempC: 20, humidity: 50, altitudeM: 0 },
  wind: { headwind: 0, crosswind: 0 },
};

test.each([
  [30, 0],
  [45, 0],
  [40, 1.2],
])('at %d m the least holdover and the least hop just clear %d m', (distance, target) => {
  const clears = (change: Partial<ShotParams>) => heightAt(simulate({ ...shot, ...change }), distance) >= target;
  const angle = solveLaunchAngle(shot, distance, target) as number;
  expect([clears({ inclineDeg: angle - 0.1 }), clears({ inclineDeg: angle + 0.1 })]).toEqual([false, true]);
  const hop = targetHopFraction(shot, distance, target) as number;
  expect([clears({ hopFraction: hop - 0.01 }), clears({ hopFraction: hop + 0.01 })]).toEqual([false, true]);
});

test('targets that need nothing, and targets that nothing reaches', () => {
  expect([solveLaunchAngle(shot, 10, -1), targetHopFraction(shot, 10, -1)]).toEqual([0, 0]);
  for (const [distance, target] of [
    [0, 0],
    [30, 20],
    [200, -1.4],
  ]) {
    expect(solveLaunchAngle(shot, distance, target)).toBeNull();
    expect(targetHopFraction(shot, distance, target)).toBeNull();
  }
});

test.each([
  ['ending on the path', {}],
  ['ending at a given height', { zeroZ: 0.5 }],
  ['seen along the bore', { zeroZ: 0, sightHeightM: 0, zeroM: 45 }],
  ['in wind, with a heavy BB', { massG: 0.36, wind: { headwind: 5, crosswind: 3 } }],
])('no hop keeps closer to a line of sight %s', (_, change) => {
  const params = { ...shot, ...change };
  const gap = (hopFraction: number) => {
    const path = simulate({ ...params, hopFraction });
    let worst = 0;
    for (let x = 0; x <= params.zeroM; x += params.zeroM / 20) worst = Math.max(worst, Math.abs(dropAt(path, x)));
    return worst;
  };
  const hops = Array.from({ length: 41 }, (_, i) => i / 40);
  // The answer is rounded to hundredths, which moves the path by a centimetre at 45 m.
  expect(gap(flatHopFraction(params))).toBeLessThan(Math.min(...hops.map(gap)) + 0.02);
});

test('the hop that balances the weight starts the path level', () => {
  const path = simulate({ ...shot, hopFraction: muzzleFlatHopFraction(shot) }, { maxX: 2 });
  expect(heightAt(path, 1)).toBeCloseTo(0, 5);
  expect(muzzleFlatHopFraction({ ...shot, v0: 20 })).toBe(1);
});

test('among hops that are equally flat the lowest one is taken', () => {
  expect(flatHopFraction({ ...shot, zeroM: 0 })).toBe(0);
  expect(flatHopFraction({ ...shot, zeroM: 5 })).toBe(0);
});

test('the effective range ends where the energy falls below the floor, whatever the hop', () => {
  const range = effectiveRangeM(shot);
  expect(energyAt(simulate({ ...shot, hopFraction: 0.5 }), range)).toBeCloseTo(0.25, 1);
  expect(effectiveRangeM({ ...shot, hopFraction: 1, inclineDeg: 5 })).toBe(range);
  expect(effectiveRangeM(shot, 0.5)).toBeLessThan(range);
  expect(effectiveRangeM(shot, 2)).toBe(0);
});

test('the advised BB is the lightest heavier one that gets there with the same muzzle energy', () => {
  const { suggestMassG } = flatShotAdvice(shot, 62, 0, BB_MASSES);
  const reaches = (massG: number) =>
    targetHopFraction({ ...shot, massG, v0: mpsForEnergy(massG, energyJ(shot.massG, shot.v0)) }, 62, 0) !== null;
  expect(suggestMassG).toBe(BB_MASSES.find((massG) => massG > 0.2 && reaches(massG)));
  expect(flatShotAdvice(shot, 30, 0, [0.12, 0.2]).suggestMassG).toBeNull();
  expect(flatShotAdvice(shot, 200, 0, BB_MASSES)).toEqual({ suggestAngleDeg: null, suggestMassG: null });
});

test.each([
  ['never', [0, 0, -1], { zeroNearM: null, zeroFarM: 30, maxHeightM: 0, maxHeightAtX: 0 }],
  ['once', [0, 3, 4], { zeroNearM: null, zeroFarM: 10 / 3, maxHeightM: 4, maxHeightAtX: 20 }],
  ['twice', [0, 2, 0], { zeroNearM: 5, zeroFarM: 15, maxHeightM: 2, maxHeightAtX: 10 }],
  ['on a sample', [0, 1, 3, 0], { zeroNearM: 10, zeroFarM: 20 + 20 / 3, maxHeightM: 3, maxHeightAtX: 20 }],
])('a path that crosses the line of sight %s', (_, heights, expected) => {
  const samples = heights.map((z, i) => ({ t: i, x: i * 10, z, drift: i / 10, speed: 10, energy: 1 }));
  const found = metrics({ samples, spinRadps: 0, losSlope: 0, sightHeightM: 1 }, shot);
  expect(found).toMatchObject({ ...expected, groundRangeM: (heights.length - 1) * 10 });
});

const calm = { driftAtZeroM: 0 } as TrajectoryMetrics;
test.each([
  [0.5, 0.42, {}, calm, ['flat']],
  [0.42, 0.5, {}, calm, ['flat']],
  [0.51, 0.42, {}, calm, ['over']],
  [0.4, 0.49, {}, calm, ['under']],
  [0.92, 0.9, {}, calm, ['flat', 'heavier']],
  [0.93, 0.9, { massG: 0.32 }, calm, ['flat', 'maxed']],
  [0.5, 0.5, {}, { ...calm, driftAtZeroM: 0.049 }, ['flat']],
  [0.5, 0.5, {}, { ...calm, driftAtZeroM: 0.05 }, ['flat', 'wind 5 tools.hop_left']],
  [0.5, 0.5, {}, { ...calm, driftAtZeroM: -0.126 }, ['flat', 'wind 13 tools.hop_right']],
])('the coach on hop %d where %d is flat (%#)', (hopFraction, flatHop, change, path, said) => {
  const tips = coach(path, { ...shot, hopFraction, ...change }, flatHop);
  expect(
    tips.map(({ key, vars }) => [key.replace('tools.hop_tip_', ''), ...Object.values(vars ?? {})].join(' ')),
  ).toEqual(said);
});
