/** @jest-environment jsdom */
import { audio } from '#/sim/audio/bus';
import { targetsStore } from '#/sim/engine/targets/targetState';
import { startChallenge } from './attempt';
import { challengeStore } from './attemptStore';
import { dyingStore, targetHpStore, zombieClipStore, zombieRiseStore } from './combatStores';
import { livePlace } from './field';
import { shotScore } from './scoring';
import { level, packLevel } from './testing/levels';
import { playToTheEnd, shootAt, wait, waitUntil } from './testing/marksman';
import { enterSeededRange } from './testing/visit';
import { hitFlashStore, zombieJitter } from './zombies';

jest.useFakeTimers();
beforeEach(() => enterSeededRange());

const CHEST = 1.2;
const LEGS = 0.5;
const targets = targetsStore.get;
const phaseOf = (id: number) => zombieClipStore.get()[id]?.phase;

test('two come at once, and the first to land its attack costs every star', () => {
  const setVolume = jest.spyOn(audio, 'setVolume');
  const flashes = hitFlashStore.get();
  startChallenge(level(206));
  const ids = targets().map(({ id }) => id);
  expect(ids.map((id) => zombieRiseStore.get()[id] - zombieJitter(id))).toEqual([0, 1000, 2000]);
  wait(9900);
  expect(ids.map(phaseOf)).toEqual([undefined, undefined, undefined]);
  wait(4000);
  expect(ids.map(phaseOf)).toEqual(['walking', 'walking', undefined]);

  const gait = zombieClipStore.get()[ids[0]].clip;
  waitUntil(() => zombieClipStore.get()[ids[0]].terminal);
  expect(zombieClipStore.get()[ids[0]].clip).not.toBe(gait);
  waitUntil(() => phaseOf(ids[0]) === 'attacking');
  challengeStore.patch({ hits: 9 });
  wait(1500);
  expect([challengeStore.get().phase, phaseOf(ids[2])]).toEqual(['active', 'walking']);
  expect(setVolume).toHaveBeenLastCalledWith('sim.ambient', 1);
  wait(100);
  expect(challengeStore.get().result).toMatchObject({ stars: 0, hits: 9, passed: false, reason: 'overrun' });
  expect(hitFlashStore.get()).toBe(flashes + 1);
});

test('a zombie can be shot once it has appeared, and not before', () => {
  startChallenge(level(201));
  const [zombie] = targets();
  const { [zombie.id]: riseMs } = zombieRiseStore.get();
  expect([shootAt(zombie, undefined, riseMs + 550).hit, shootAt(zombie, undefined, 50).hit?.zoneId]).toEqual([
    null,
    'head',
  ]);
});

test('a hit holds a walker up, but only a kill stops an attack', () => {
  startChallenge(level(206));
  const [{ id }] = targets();
  wait(12_000);
  shootAt(targets()[0], CHEST);
  const stoppedAt = targets()[0].dist;
  const phases = [1829, 1, 3999, 1].map((ms) => {
    wait(ms);
    return phaseOf(id);
  });
  expect(phases).toEqual(['reacting', 'recovering', 'recovering', 'walking']);
  wait(1000);
  expect(stoppedAt - (livePlace(id)?.dist ?? 0)).toBeCloseTo(1.15, 0);

  waitUntil(() => phaseOf(id) === 'attacking');
  shootAt(targets()[0], CHEST, 500);
  expect([phaseOf(id), targetHpStore.get()[id].cur]).toEqual(['attacking', 2]);
  shootAt(targets()[0], undefined, 500);
  wait(1000);
  expect(challengeStore.get()).toMatchObject({ phase: 'active', hits: 1 });
});

test('a leg counts half and a head double; the next zombie comes when the dead one has faded', () => {
  startChallenge(level(201));
  const [zombie] = targets();
  wait(20_000);
  shootAt(zombie, LEGS);
  expect(targetHpStore.get()[zombie.id].cur).toBe(1.5);
  wait(20_000);
  expect(phaseOf(zombie.id)).toBe('menace');
  shootAt(zombie);
  const points = (combo: number) => shotScore(zombie.dist, combo, 0, false);
  expect(challengeStore.get()).toMatchObject({ hits: 1, score: points(1) / 2 + points(2) * 2 });

  waitUntil(() => dyingStore.get().length > 0, 1);
  wait(2291);
  expect(dyingStore.get()).toEqual([{ id: zombie.id, clip: 'Falling Forward Death', demat: true }]);
  wait(1);
  expect(targets().map(({ id }) => id - zombie.id)).toEqual([1, 2, 3]);
  expect(playToTheEnd()).toMatchObject({ hits: 10, shotsUsed: 11, bestCombo: 11 });
});

test('one that stands at 50 m sets out from there', () => {
  startChallenge(packLevel({ type: 'zombie', tier: 'hard', distMin: 50, distMax: 50 }));
  const [{ id }] = targets();
  waitUntil(() => livePlace(id));
  expect(livePlace(id)?.dist).toBeCloseTo(50, 0);
});
