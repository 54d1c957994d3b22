/*
 * Checks the verdict on a distance from both sides of the effective range: the holdover tip within
 * it and the warning beyond. The advised angle is not compared with a fixed number but flown, to
 * see where the BB ends up.
 */
import { shotLocalPts } from '#/sim/engine/shot/flight';
import { clipTrajAtDist } from '#/sim/engine/shot/paths';
import { ANCHOR_BELOW_M } from '#/sim/engine/tuning';
import { targetViability } from './viability';

const tipsOf = (...shot: Parameters<typeof targetViability>) => targetViability(...shot).tips;

test('within the effective range there is a tip only for a holdover worth the name, and aiming by it hits', () => {
  expect([5, 25, 35].map((distM) => tipsOf(330, 0, 0.25, 30, distM))).toEqual([[], [], []]);
  expect(tipsOf(330, 60, 0.25, 30, 40)).toEqual([]);
  const [tip] = tipsOf(330, 0, 0.25, 30, 40);
  expect(tip).toMatchObject({ severity: 'good', key: 'tools.hop_tip_elevate', vars: { m: '40 m' } });
  const elev = Number(tip.vars?.deg);
  const shot = { az: 0, elev, fps: 330, hop: 0, cant: 0, bb: 0.25, head: 0, cross: 0, zeroM: 30 };
  const [, above] = clipTrajAtDist(shotLocalPts(shot, [0, 0, 0]), 40).at(-1) ?? [];
  // The tip rounds its angle to 0.1°, an error of at most 0.05° or about 3.5 cm at 40 m. That just
  // fits the 5 cm allowed here.
  expect(above).toBeCloseTo(ANCHOR_BELOW_M, 1);
});

test('the effective range has half a metre of grace, whatever the hop', () => {
  const { effRangeM } = targetViability(330, 0, 0.2, 30, 25);
  // A hop of 150 is cut to 100, and an energy of -1 gives way to the default, so the range stays
  // equal.
  expect(targetViability(330, 150, 0.2, 30, effRangeM + 0.5, -1)).toMatchObject({ effective: true, effRangeM });
  expect(targetViability(330, 0, 0.2, 30, effRangeM + 0.51).effective).toBe(false);
  expect(targetViability(330, 0, 0.2, 30, 25, 0.6).effRangeM).toBeLessThan(effRangeM);
});

test('beyond it the tips tell what is left of the BB, if it arrives at all', () => {
  const [arrives, fix] = tipsOf(330, 60, 0.2, 30, 40);
  expect(arrives).toMatchObject({ severity: 'bad', vars: { m: '40 m', j: expect.stringMatching(/^0\.[012]\d$/) } });
  expect(fix.key).toBe('tools.hop_tip_impossible_fix');
  expect(tipsOf(330, 0, 0.2, 30, 70)[0].vars?.j).toBe('<0.1');
});
