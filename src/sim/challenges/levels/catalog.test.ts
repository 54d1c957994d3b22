import { applyShot, starsFor } from '#/sim/challenges/scoring';
import { level, packOf, rawLevel } from '#/sim/challenges/testing/levels';
import { isLevelUnlocked, nextInCategory, prevInCategory } from './catalog';
import { buildAttemptTargets, rollOneTarget } from './layout';
import { ALL_CHALLENGES, CHALLENGES, TIER_WIND_CAP } from './levels';
import { levelsOfPack, readPackLevel } from './packLevels';
import type { ChallengeDef } from './records';
import { attemptBudget, attemptShots, attemptTimeMs, attemptTotal, effDistMax, loadoutFor } from './rules';

const sum = (value: (def: ChallengeDef) => number) => CHALLENGES.reduce((total, def) => total + value(def), 0);

test('the tables add up', () => {
  const counts = ['balloon', 'range', 'wave'].map((type) => sum((def) => Number(def.type === type)));
  expect(counts).toEqual([55, 27, 18]);
  expect([sum((def) => def.distMin), sum((def) => def.distMax), sum((def) => def.windMaxKmh)]).toEqual([
    2993, 3827, 2046,
  ]);
  expect([0, 1, 2].map((star) => sum((def) => def.stars[star]))).toEqual([498, 742, 966]);
  expect(new Set(ALL_CHALLENGES.map(({ id }) => id)).size).toBe(115);
  expect(ALL_CHALLENGES.filter((def) => def.windMaxKmh > TIER_WIND_CAP[def.tier])).toEqual([]);
});

test.each([
  // order, id, spread, loadout, rounds, seconds, goals, targets in all
  [1, 'lvl-001', 10, 'cqb', Infinity, 300, 10, 10],
  [7, 'lvl-007', 10, 'cqb', Infinity, 300, 15, 15],
  [15, 'lvl-015', 10, 'soporte', Infinity, 300, 10, 5],
  [16, 'lvl-016', 15, 'cqb', Infinity, 150, 10, 10],
  [33, 'lvl-033', 15, 'soporte', 96, 72, 25, 25],
  [82, 'lvl-082', 15, 'dmr', 30, 300, 10, 10],
  [93, 'lvl-093', 20, 'sniper', 30, 300, 10, 5],
  [203, 'z-03', 20, 'cqb', Infinity, 300, 10, 10],
  [204, 'z-04', 20, 'soporte', Infinity, 150, 10, 10],
  [206, 'z-06', 20, 'soporte', 174, 300, 10, 10],
  [215, 'z-15', 20, 'sniper', 216, 300, 10, 10],
])('the terms of level %d', (order, ...terms) => {
  const def = level(order);
  const limits = [attemptShots(def), attemptTimeMs(def) / 1000, attemptTotal(def), attemptBudget(def)];
  expect([def.id, def.spreadDeg, loadoutFor(def).key, ...limits]).toEqual(terms);
});

test('a category is played in its own order', () => {
  expect([2, 100, 215].map((order) => nextInCategory(level(order))?.order)).toEqual([4, undefined, undefined]);
  expect([3, 5, 201].map((order) => prevInCategory(level(order))?.order)).toEqual([undefined, 3, undefined]);
  expect([3, 5, 9].map((order) => isLevelUnlocked(level(order), (id) => id === 'lvl-003'))).toEqual([
    true,
    true,
    false,
  ]);
});

test('targets fill the fan and the bands evenly, and no farther than the category allows', () => {
  const balloons = buildAttemptTargets(level(1), () => 0.5);
  const bearing = ({ lateral, dist }: (typeof balloons)[0]) => (Math.atan(lateral / dist) * 180) / Math.PI;
  expect(balloons.map((balloon) => [balloon.dist, balloon.base, bearing(balloon)].map((n) => +n.toFixed(3)))).toEqual([
    [7.163, 1.663, -8.333],
    [11.489, 2.389, -5],
    [8.816, 3.114, -1.667],
    [6.142, 1.94, 1.667],
    [10.468, 2.666, 5],
    [7.794, 1.492, 8.333],
  ]);
  expect(bearing(buildAttemptTargets(level(1), () => 0)[0])).toBeCloseTo(-9);
  expect(buildAttemptTargets(level(89), Math.random).map(({ dist }) => dist)).toEqual([50, 50, 50, 50, 50]);

  const draws = [0, 0.5, 0.25, 0.75];
  const rolled = rollOneTarget(level(1), () => draws.shift() ?? NaN);
  expect([bearing(rolled), rolled.dist, rolled.base, rolled.phase].map((n) => +n.toFixed(3))).toEqual([
    -10, 8.5, 1.775, 4.712,
  ]);
});

test('points grow with a streak and a miss ends it', () => {
  const start = { shotsLeft: 3, hits: 0, combo: 0, score: 0 };
  const first = applyShot(start, { dist: 20 }, 8, true);
  expect(first).toEqual({ shotsLeft: 2, hits: 1, combo: 1, score: 264 });
  const second = applyShot(first, { dist: 20.1, value: 5 }, 8, true);
  expect(second).toEqual({ shotsLeft: 1, hits: 6, combo: 2, score: 264 + 289 * 5 });
  expect(applyShot(applyShot(second, null, 8, true), null, 8, true)).toEqual({ ...second, shotsLeft: 0, combo: 0 });
  expect([5, 6, 8, 9, 25].map((hits) => starsFor(level(1), hits))).toEqual([0, 1, 2, 3, 3]);
});

describe("a pack's levels", () => {
  test('are never taken for a built-in one or for those of another pack', () => {
    const [namesake] = levelsOfPack(packOf('first', rawLevel({ id: 'lvl-099' })));
    expect([nextInCategory(level(99))?.order, nextInCategory(namesake)]).toEqual([100, undefined]);
    expect(levelsOfPack(packOf('second', rawLevel({ id: 'lvl-099' })))[0].id).not.toBe(namesake.id);
  });

  test.each<[string, object]>([
    ['no format', { format: undefined }],
    ['two stars', { stars: [1, 2] }],
    ['a tier that is a key of every object', { tier: 'constructor' }],
    ['an unknown loadout', { loadout: 'mortar' }],
    ['a sway without a period', { motion: [{ kind: 'swayX', amp: 1, period: 0 }] }],
    ['an endless wind', { windMaxKmh: Infinity }],
    ['a billion rounds', { format: { mode: 'standard', shots: 1e9 } }],
    ['a billion patrols', { type: 'soldier', patrolCount: 1e9 }],
    ['no soldier', { type: 'soldier' }],
    ['a crowd', { placed: Array(5000).fill({ kind: 'range', dist: 9, lateral: 0 }) }],
    ['a target without a place', { placed: [{ kind: 'range' }] }],
    ['a move without a way', { placed: [{ dist: 9, lateral: 0, choreo: { steps: [{ kind: 'move' }] } }] }],
  ])('with %s is unplayable but can be listed', (_, fault) => {
    const def = readPackLevel(rawLevel(fault));
    expect([def.unplayable, def.id, effDistMax(def)]).toEqual([true, 'own', 20]);
  });

  test('may leave out, and add, what does not matter', () => {
    const def = readPackLevel(
      rawLevel({
        loadout: null,
        unplayable: true,
        props: [
          { kind: 'volcano', dist: 9, lateral: 0 },
          { kind: 'wall', dist: 9, lateral: 0, spanM: 'wide' },
        ],
        placed: [{ dist: 9, lateral: 0, choreo: { steps: [{ kind: 'dance' }] } }],
      }),
    );
    expect(def.unplayable).toBeUndefined();
    expect(def.props).toEqual([{ kind: 'wall', dist: 9, lateral: 0 }]);
    expect(def.placed).toEqual([
      { kind: 'soldier', dist: 9, lateral: 0, choreo: { steps: [{ kind: 'hold', ms: 0 }] } },
    ]);
  });
});
