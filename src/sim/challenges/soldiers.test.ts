/** @jest-environment jsdom */
import { targetsStore } from '#/sim/engine/targets/targetState';
import { retryChallenge, startChallenge } from './attempt';
import { challengeStore } from './attemptStore';
import { dyingStore, soldierClipStore, targetHpStore } from './combatStores';
import { livePlace } from './field';
import { challengeTimeUp } from './finish';
import { run } from './run';
import { packLevel } from './testing/levels';
import { playToTheEnd, shootAt, wait, waitUntil } from './testing/marksman';
import { enterSeededRange } from './testing/visit';

jest.useFakeTimers();
beforeEach(() => enterSeededRange());

const targets = targetsStore.get;
const recordOf = (id: number) => soldierClipStore.get()[id];
const start = (fields: object) => startChallenge(packLevel({ type: 'soldier', ...fields }));
const PATROL = { motion: [{ kind: 'slideX', rate: 1.3 }] };

test('a level places its patrols and its listed soldiers, and no others', () => {
  const soldiers = [
    { dist: 30, lateral: 2, base: 2 },
    { dist: 30, lateral: 2, base: 1.49 },
  ];
  start({ patrolCount: 3, soldiers, skin: 'zombie', props: [{ kind: 'wall', dist: 14, lateral: 9 }] });
  const places = targets().map(({ dist, lateral, base }) => [dist, lateral, base]);
  expect(places.slice(0, -1)).toEqual([
    [20, 5, 0],
    [21.5, -5, 0],
    [23, 5, 0],
    [30, 2, 2],
  ]);
  const [dist, , base] = places[4];
  expect([dist >= 6 && dist <= 10, base]).toEqual([true, 0]);
  expect(targets().every(({ skin }) => skin === 'zombie')).toBe(true);
});

test('a patrol turns on its edge, and walks on after a flinch', () => {
  start({ ...PATROL, patrolHalf: 2 });
  const [{ id }] = targets();
  waitUntil(() => recordOf(id).phase === 'turning');
  expect([targets()[0].lateral, recordOf(id).yaw]).toEqual([-2, -90]);
  wait(1000);
  const walking = { clip: 'walk', loop: true, yaw: 90, phase: 'walking', dir: 1 };
  expect(recordOf(id)).toEqual(walking);

  targetHpStore.set({});
  shootAt(targets()[0]);
  wait(2499);
  expect([recordOf(id).clip, livePlace(id)]).toEqual(['hit_head', undefined]);
  wait(1);
  expect(recordOf(id)).toEqual(walking);
});

test('soldiers on a circuit keep pacing, wherever they started', () => {
  start({ soldiers: Array.from({ length: 12 }, (_, n) => ({ dist: 11 + n / 7, lateral: n - 5.3, approach: true })) });
  const legs = targets().map((): string[] => []);
  for (let ms = 0; ms < 25_000; ms += 100) {
    for (const [index, { id }] of targets().entries()) {
      if (legs[index].at(-1) !== recordOf(id).phase) legs[index].push(recordOf(id).phase);
    }
    wait(100);
  }
  const lap = ['advancing', 'turning', 'receding', 'turning', 'advancing', 'turning'];
  expect(legs.map((phases) => phases.slice(0, 6))).toEqual(legs.map(() => lap));
});

test('a patrol level counts a head as one goal, and ends at its goal count', () => {
  start(PATROL);
  expect(playToTheEnd()).toMatchObject({ hits: 10, shotsUsed: 10, stars: 3 });
  wait(5000);
  expect([targets(), run.spawned]).toEqual([[], 10]);
});

test('the fallen fade and are replaced, twelve in all, but not in another attempt or under the result', () => {
  start({ soldiers: [{ dist: 15, lateral: 0, base: 2 }] });
  const [first] = targets();
  shootAt(first);
  waitUntil(() => dyingStore.get().length > 0, 1);
  wait(1749);
  expect(dyingStore.get()).toEqual([{ id: first.id, clip: 'hit_head', demat: false }]);
  wait(451);
  expect(targets()).toEqual([{ ...first, id: first.id + 1 }]);
  expect(playToTheEnd()).toMatchObject({ hits: 60, shotsUsed: 12 });

  retryChallenge();
  shootAt(targets()[0]);
  retryChallenge();
  wait(5000);
  expect([targets().length, challengeStore.get().hits]).toEqual([1, 0]);
  shootAt(targets()[0]);
  challengeTimeUp();
  wait(5000);
  expect(targets()).toEqual([]);
});
