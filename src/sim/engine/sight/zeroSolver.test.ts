import { conf } from '#/core/conf';
import { shotLocalPts } from '#/sim/engine/shot/flight';
import { clipTrajAtDist } from '#/sim/engine/shot/paths';
import { near } from '#/sim/engine/testing/geometry';
import { boreFromClicks, composeBore, radToClicks } from './clicks';
import { cantErrorCm, clicksForZero, holdInWindow, levelWindow, pitchErrorCm } from './zeroSolver';

const context = { fps: 400, hopFrac: 0.3, bbG: 0.28, sightHeightM: 0.05 };
const { zeroHold } = conf.sim;

test('angles become whole clicks, and a stored zero leaves the bore level', () => {
  expect([0.00025, -0.00025, -0.00001].map((rad) => radToClicks(rad, 'mrad', 0.1).clicks)).toEqual([3, -2, 0]);
  expect(radToClicks(0.01, 'moa', 0)).toEqual({ clicks: 0, residualRad: 0.01 });

  const dial = { elev: 240, windage: -24, unit: 'moa', clickValue: 0.25, fromMemory: false } as const;
  expect(composeBore(0.5, dial)).toEqual({ elevDeg: expect.closeTo(1.5), azDeg: expect.closeTo(-0.1) });
  expect(composeBore(0.5, { ...dial, fromMemory: true })).toEqual({ elevDeg: 0, azDeg: expect.closeTo(-0.1) });
});

test('the clicks for a zero put the BB on the line of sight, within the effective range', () => {
  const { elevClicks, effRangeM } = clicksForZero(context, 30, 'mrad', 0.1);
  const boreElevAdd = boreFromClicks(elevClicks, 0, 'mrad', 0.1).elevDeg;
  const shot = { az: 0, elev: 0, fps: 400, hop: 30, cant: 0, bb: 0.28, head: 0, cross: 0, boreElevAdd };
  expect(clipTrajAtDist(shotLocalPts(shot, [0, 0, 0]), 30).at(-1)?.[1]).toBeCloseTo(0.05, 2);

  expect(clicksForZero(context, effRangeM + 0.5, 'mrad', 0.1).reachable).toBe(true);
  expect(clicksForZero(context, effRangeM + 0.6, 'mrad', 0.1)).toMatchObject({ reachable: false, elevClicks: 0 });
});

test('a zero holds beyond the point where a level shot lands', () => {
  const flat = { fps: 450, hopFrac: 0, bbG: 0.36, sightHeightM: 0.05 };
  const { elevDeg: boreElevAdd, reachable } = clicksForZero(flat, 70, 'mrad', 0.1);
  const shot = { az: 0, elev: 0, fps: 450, hop: 0, cant: 0, bb: 0.36, head: 0, cross: 0, boreElevAdd };
  expect(reachable).toBe(true);
  expect(clipTrajAtDist(shotLocalPts(shot, [0, 0, 0]), 70).at(-1)).toEqual(near([0, 0.05, -70], 1));
  expect(levelWindow(flat, 70, 'mrad', 0.1, zeroHold).pitchTolDeg).toBeGreaterThan(0);
});

test('the level window ends where a tilt costs half a click', () => {
  const window = levelWindow(context, 30, 'mrad', 0.1, zeroHold);
  const { budgetCm, cantTolDeg, pitchTolDeg } = window;
  expect(budgetCm).toBeCloseTo(0.15);
  expect(cantErrorCm(context, 30, cantTolDeg)).toBeCloseTo(0.15, 3);
  expect(pitchErrorCm(context, 30, pitchTolDeg)).toBeLessThanOrEqual(budgetCm);
  expect(pitchErrorCm(context, 30, pitchTolDeg + 0.25)).toBeGreaterThan(budgetCm);
  expect([holdInWindow(-pitchTolDeg, cantTolDeg, window), holdInWindow(0, -1, window)]).toEqual([true, false]);

  expect(levelWindow({ ...context, hopFrac: 0 }, 10, 'mrad', 1, zeroHold)).toMatchObject({
    cantTolDeg: 5,
    pitchTolDeg: 6,
  });
  expect(levelWindow(context, 0, 'mrad', 0.1, zeroHold)).toEqual({ budgetCm: 0, cantTolDeg: 0, pitchTolDeg: 0 });
});
