/*
 * Exercises the lab's solver and its tips against the real ballistics, with nothing mocked.
 * `solveLab` can build on its last answer, so the first tests compare such answers with ones
 * computed from nothing; the rest pin down invalid input, the chronograph lock, slopes, and
 * targets at or beyond the limit of reach. Most cases vary `start` by a field or two.
 */
import type { HopupConfig } from '#/ballistics/hopupStore';
import { heightAt, simulate } from '#/ballistics/trajectory';
import { conf } from '#/core/conf';
import { type LabInput, type LabShot, type LabSolution, labTips, solveLab } from './lab';

const { defaults } = conf.tools;
const config: HopupConfig = {
  eMinJ: 0.25,
  shotHeightM: defaults.shotHeightM,
  sightCm: defaults.sightCm,
  diameterMm: defaults.diameterMm,
  ...defaults.atmos,
  inclineDeg: 0,
  shotDirDeg: 0,
  windFromDeg: 0,
  windMps: 0,
  chronoLock: false,
  chronoFps: 330,
  chronoMassG: 0.2,
};
const start: LabInput = { fps: 330, massG: 0.2, targetM: 25, hop: null, config };
const tipKeys = (lab: LabSolution) => labTips(lab, 'metric').map(({ key }) => key.replace('tools.hop_tip_', ''));

test('an answer built on the last one equals a fresh one after every kind of change', () => {
  let input = start;
  let lab = solveLab(input);
  // Changes pile up in `input`, but each new config starts from the shared one and so undoes the
  // config change before it. The targets at 45 and 60 both lie beyond the effective range of about
  // 28 m, so the flat hop can be reused while the flight cannot.
  for (const change of [
    { hop: 0.7 },
    { hop: null },
    { targetM: 45 },
    { targetM: 60 },
    { config: { ...config, eMinJ: 0.1 } },
    { config: { ...config, inclineDeg: 3 } },
    { config: { ...config, windFromDeg: 90, windMps: 4 } },
    { fps: Number.NaN },
    { fps: 400 },
    { massG: 0.28 },
    { targetM: 0 },
    { targetM: 30 },
  ]) {
    input = { ...input, ...change };
    lab = solveLab(input, lab);
    expect(lab).toEqual(solveLab(input));
    // A copied config with equal values has to give back the very same shot, which proves that
    // inputs are compared by value.
    expect(solveLab({ ...input, config: { ...input.config } }, lab).shot).toBe(lab.shot);
  }
});

// Wind appears both along and across the line of fire, because headwind and crosswind are compared
// separately.
test.each<Partial<HopupConfig>>([
  { tempC: -10 },
  { humidityPct: 95 },
  { altitudeM: 2000 },
  { sightCm: 7 },
  { shotHeightM: 0.4 },
  { diameterMm: 8 },
  { inclineDeg: 3 },
  { windMps: 4 },
  { windMps: 4, windFromDeg: 90 },
])('%j alone makes another shot', (change) => {
  const input = { ...start, config: { ...config, ...change } };
  // A field left out of the comparison would bring back the results for `start`, which differ from
  // the fresh ones.
  expect(solveLab(input, solveLab(start))).toEqual(solveLab(input));
});

test('without a shot there are no results', () => {
  // Each change breaks one condition for a shot; NaN does so because it is not greater than 0. The
  // hop set by hand survives.
  for (const change of [{ fps: Number.NaN }, { massG: 0 }, { targetM: -1 }]) {
    const lab = solveLab({ ...start, hop: 0.3, ...change });
    expect(lab).toMatchObject({ shot: null, effectiveRangeM: 0, flatHop: 0, hop: 0.3 });
    expect(labTips(lab, 'metric')).toEqual([]);
  }
  expect(solveLab({ ...start, targetM: Number.NaN }).targetM).toBe(40);
});

test('the chronograph reading sets the speed of every BB', () => {
  const locked = { ...config, chronoLock: true };
  // The typed 500 is ignored. Equal muzzle energy gives 330 * sqrt(0.2 / 0.25) = 295.16.
  expect(solveLab({ ...start, fps: 500, massG: 0.25, config: locked }).fps).toBeCloseTo(295.16, 2);
  expect(solveLab({ ...start, config: { ...locked, chronoMassG: 0 } }).shot).toBeNull();
});

test('a target within reach gets the coach, one that needs elevation the holdover first', () => {
  expect(tipKeys(solveLab(start))).toEqual(['flat']);
  // The low energy limit brings 45 m within reach, and without hop the barrel has to be raised to
  // get there.
  const lab = solveLab({ ...start, hop: 0, config: { ...config, eMinJ: 0.05 }, targetM: 45 });
  expect(lab.shot?.holdoverDeg).toBeGreaterThan(1);
  expect(tipKeys(lab)).toEqual(['elevate', 'under']);
});

test.each([-30, -10, -2, 2, 10, 30])(
  'a slope of %d° hardly changes the advice, and its holdover hits',
  (inclineDeg) => {
    const unhopped = { ...start, hop: 0, targetM: 40, config: { ...config, eMinJ: 0.1 } };
    const level = solveLab(unhopped);
    const lab = solveLab({ ...unhopped, config: { ...unhopped.config, inclineDeg } });
    const slope = (inclineDeg * Math.PI) / 180;
    // Only the part of gravity across the line of fire needs lift: at 30° that is 0.87 of the
    // level value.
    expect(lab.flatHop).toBeCloseTo(level.flatHop * Math.cos(slope), 1);
    expect(Math.abs(lab.effectiveRangeM / level.effectiveRangeM - 1)).toBeLessThan(0.1);

    // The same shot as level ground far below sees it.
    const { params, holdoverDeg } = lab.shot as LabShot;
    // The holdover counts from the slope, so both angles add up. The launch height of 1000 m keeps
    // the ground from ending the flight: 40 m down a slope of 30° is already 20 m below the
    // muzzle.
    const elevationDeg = inclineDeg + (holdoverDeg as number);
    const path = simulate({ ...params, slopeDeg: 0, inclineDeg: elevationDeg, launchHeightM: 1000 });
    expect(holdoverDeg).toBeGreaterThan(1);
    expect(heightAt(path, 40 * Math.cos(slope))).toBeCloseTo(40 * Math.sin(slope), 1);
  },
);

test('half a metre beyond the effective range still counts as reached', () => {
  const { effectiveRangeM } = solveLab(start);
  // The effective range does not depend on the target, so the one found for 25 m serves here.
  expect(solveLab({ ...start, targetM: effectiveRangeM + 0.49 }).shot?.reachesTarget).toBe(true);
  expect(solveLab({ ...start, targetM: effectiveRangeM + 0.6 }).shot).toMatchObject({
    reachesTarget: false,
    holdoverDeg: null,
  });
});

test.each([
  [29, ['0.23', '29 m']],
  [45, null],
  [90, null],
])('out of reach at %d m', (targetM, heavier) => {
  const lab = solveLab({ ...start, targetM });
  const [noPower, fix] = labTips(lab, 'metric');
  // At 90 m the BB has landed before the target, so there is no energy to quote and the tip falls
  // back to a bound.
  expect(noPower.vars).toEqual({
    m: `${targetM} m`,
    j: targetM === 90 ? '<0.1' : lab.shot?.energyAtTargetJ?.toFixed(2),
    eff: '28 m',
  });
  // Null in the table stands for the tip that no heavier BB helps, which carries no values.
  expect(Object.values(fix.vars ?? {})).toEqual(heavier ?? []);
});
