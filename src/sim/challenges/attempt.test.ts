/** @jest-environment jsdom */
import { log } from '#/core/diagnostics/log';
import { closeStage } from '#/core/navigation/stage';
import { challengePropsStore } from '#/sim/engine/field/props';
import { getWind, setWind } from '#/sim/engine/field/wind';
import { setActiveWeapon, setCal } from '#/sim/engine/loadout';
import { loadCalPrefs } from '#/sim/engine/prefs';
import { getActiveWeapon, getCal } from '#/sim/engine/state';
import { isPopped, targetsStore } from '#/sim/engine/targets/targetState';
import { fire } from '#/sim/engine/testing/range';
import { installedStore } from '#/sim/packs/installed';
import { abortChallenge, exitChallengeToMenu, nextChallenge, retryChallenge, startChallenge } from './attempt';
import { CHALLENGE_IDLE, challengeStore, headshotStore } from './attemptStore';
import { bestOf, challengePrefsStore } from './bestResults';
import { targetHpStore } from './combatStores';
import { challengeTimeUp } from './finish';
import { levelsOfPack } from './levels/packLevels';
import { level, packLevel, packOf, rawLevel } from './testing/levels';
import { playToTheEnd, shootAt, wait } from './testing/marksman';
import { enterSeededRange } from './testing/visit';

// Timers fire only when a test moves the clock, so long attempts take no real time and limits can
// be checked to the millisecond.
jest.useFakeTimers();
beforeEach(() => enterSeededRange());

const CHEST = 1.16;
const HIP = 0.75;
/**
 * Five figures stand on such a level, and stars holds the hits needed for one, two and three
 * stars.
 */
const fiveFigures = (stars: number[]) => packLevel({ type: 'range', stars });
/**
 * These are getters, not snapshots: each call reads the store as it is then.
 */
const attempt = challengeStore.get;
const targets = targetsStore.get;

describe("the player's own speed, hop, BB, zero, weapon and wind", () => {
  function inForce() {
    const { fps, hop, bb, zeroM } = getCal();
    return { fps, hop, bb, zeroM, weapon: getActiveWeapon(), wind: getWind() };
  }

  // No level follows this one, so nextChallenge falls through to abortChallenge.
  const leaveByNext = () => {
    startChallenge(level(215));
    nextChallenge();
  };

  test.each([
    ['an exit', exitChallengeToMenu],
    ['a next level that does not exist', leaveByNext],
    ['the closing of the range', closeStage],
  ])('are back after start, retry, next and %s', async (_, leave) => {
    setActiveWeapon('m4');
    setCal({ fps: 287, hop: 13, bb: 0.43, zeroM: 65 });
    setWind({ enabled: true, speedMps: 1.5, windFromDeg: 77, shotDirDeg: 200 });
    // Taken before the first start, since from then on the level's values are in force.
    const own = inForce();

    startChallenge(
      packLevel({ placed: [10, 20, 30, 40].map((dist) => ({ dist, lateral: 0 })), distMax: 40, windMaxKmh: 18 }),
    );
    // The level's 18 km/h are 5 m/s (18 / 3.6).
    expect(inForce()).toMatchObject({ fps: 400, bb: 0.3, zeroM: 30, weapon: 'snipper', wind: { speedMps: 5 } });
    // Starts over a running attempt. If this start saved the values then in force as the player's
    // own, 400 fps would come back at the end and not 287.
    startChallenge(level(1));
    expect(inForce()).toMatchObject({
      fps: 330,
      bb: 0.2,
      zeroM: 12,
      weapon: 'shutter_fn502',
      wind: { enabled: false },
    });
    playToTheEnd();
    retryChallenge();
    challengeTimeUp();
    nextChallenge();
    // nextChallenge goes on only to an unlocked level. Otherwise it would abort, and the phase
    // would be idle.
    expect(attempt()).toMatchObject({ level: level(2), phase: 'active' });
    // Changes an unrelated setting in mid-attempt. The level's speed or weapon must not reach the
    // stored preferences along with it, which the last expectation checks.
    setCal({ showTraj: true });

    leave();
    expect(inForce()).toEqual(own);
    expect(await loadCalPrefs()).toMatchObject({ fps: 287, hop: 13, bb: 0.43, zeroM: 65, weapon: 'm4' });
  });
});

test('six balloons stand, four more follow, and the tenth pop ends the level', () => {
  const info = jest.spyOn(log, 'info');
  startChallenge(level(4));
  // Each count is taken before the shot. Pops 1 to 4 are each made good within the 600 ms, so the
  // first five counts are 6. After that nothing follows, and the row falls from 5 to 1.
  const standing = Array.from({ length: 10 }, () => {
    const count = targets().length;
    // Sorts a copy, because sort works in place and would reorder the store's own array.
    shootAt([...targets()].sort((a, b) => a.dist - b.dist)[0]);
    wait(600);
    return count;
  });
  expect(standing).toEqual([6, 6, 6, 6, 6, 5, 4, 3, 2, 1]);
  // The score is read and not fixed here. What matters is that the result, the best list and the
  // telemetry all carry the same one.
  const { score } = attempt();
  const outcome = { stars: 3, hits: 10, score, passed: true, timeUsedMs: expect.any(Number), shotsUsed: 10 };
  expect(attempt().result).toEqual({ ...outcome, total: 10, shotsOnTarget: 10, bestCombo: 10 });
  expect(bestOf(challengePrefsStore.get(), 'lvl-004')).toEqual({
    bestStars: 3,
    bestHits: 10,
    bestScore: score,
    completed: true,
  });
  expect(info).toHaveBeenLastCalledWith(
    'sim.telemetry.challenge',
    'challenge lvl-004',
    expect.objectContaining(outcome),
  );
});

test('a balloon is one goal, however many BBs are on their way to it', () => {
  startChallenge(level(22));
  const [balloon] = targets();
  // The first shot claims the balloon. The two fired straight after it report no hit but still
  // count as fired, hence 1 hit from 3 shots.
  expect([shootAt(balloon).hit?.targetId, fire().hit, fire().hit]).toEqual([balloon.id, null, null]);
  expect(attempt()).toMatchObject({ hits: 1, shotsFired: 3 });

  // It bursts under the result, comes back, and can be hit again.
  challengeTimeUp();
  wait(3000);
  expect(shootAt(balloon).hit?.targetId).toBe(balloon.id);
});

// Both cases score 5 hits. That is enough for one star on the first level, but below the 6 that
// the second asks for, so it ends without a star and with a reason.
test.each([
  ['the first figure level', () => level(3), { hits: 5, stars: 1, passed: true }],
  ['a level that asks for more', () => fiveFigures([6, 8, 9]), { hits: 5, stars: 0, passed: false, reason: 'ammo' }],
])('a body hit on each of five figures ends %s, and they stand again', (_, levelOf, outcome) => {
  startChallenge(levelOf());
  for (const figure of targets()) shootAt(figure, CHEST);
  // The fifth hit doesn't end the attempt at once: the result comes within the second that
  // follows.
  expect(attempt().phase).toBe('active');
  wait(1000);
  expect(attempt().result).toMatchObject(outcome);
  expect(targets().filter(({ id }) => isPopped(id))).toEqual([]);
});

test('a figure takes a point for its chest, nothing beside it, and all for its head', () => {
  startChallenge(level(31));
  const [figure] = targets();
  const headshots = headshotStore.get();
  // An undefined height leaves the aim to shootAt, which here means the head.
  const after = [CHEST, HIP, undefined].map((height) => {
    shootAt(figure, height);
    return [targetHpStore.get()[figure.id].cur, attempt().hits, attempt().combo, attempt().shotsLeft];
  });
  // Each row is health, hits, combo and shots left. The chest takes one of 3 points and scores 1.
  // The hip takes and scores nothing, and sets the combo back to 0. The head takes the last 2
  // points and scores 5, so hits go from 1 to 6.
  expect(after).toEqual([
    [2, 1, 1, 29],
    [2, 1, 0, 28],
    [0, 6, 1, 27],
  ]);
  // The count isn't reset between attempts, so it is compared with its value before the shots.
  expect(headshotStore.get()).toBe(headshots + 1);
});

test("an attempt keeps its level when the level's pack is replaced or removed", () => {
  // Both packs have the same id and differ in their stars. Ten hits give 3 stars by the first and
  // none by the second, so the result shows which level was used.
  const packs = [packOf('yard', rawLevel({ stars: [1, 2, 3] })), packOf('yard', rawLevel({ stars: [11, 12, 13] }))];
  installedStore.set([packs[0]]);
  startChallenge(levelsOfPack(packs[0])[0]);
  installedStore.set([packs[1]]);
  shootAt(targets()[0]);
  installedStore.set([]);
  expect(playToTheEnd()).toMatchObject({ hits: 10, stars: 3 });
  // No pack is installed now, so the retry has to work from the level that the attempt itself
  // holds.
  retryChallenge();
  expect([attempt().phase, targets().length]).toEqual(['active', 6]);
});

test('ammunition and time end an attempt, and nothing counts under the result', () => {
  startChallenge(level(32));
  for (let shot = 0; shot < 30; shot++) fire({ elev: 60 });
  expect(attempt().result).toMatchObject({ reason: 'ammo', shotsUsed: 30 });

  startChallenge(level(33));
  // One millisecond short of the 72 seconds. The next wait lands exactly on the limit, which
  // already ends the attempt.
  wait(71_999);
  expect(attempt().phase).toBe('active');
  wait(1);
  // Kept to compare with the state after the extra shot: hits, shots and score must not move under
  // the result.
  const ended = attempt();
  expect(ended.result).toMatchObject({ reason: 'timeout', timeUsedMs: 72_000 });
  const balloonId = shootAt(targets()[0]).hit?.targetId ?? 0;
  wait(900);
  expect(isPopped(balloonId)).toBe(true);
  wait(1000);
  // The balloon popped under the result stands again, so the level's six are complete.
  expect([isPopped(balloonId), targets().length, attempt()]).toEqual([false, 6, ended]);
});

test('a deadline that is noticed late adds nothing to the time used', () => {
  startChallenge(level(33));
  // Goes 3 seconds past the limit, yet the time used stays at 72,000 ms and not 75,000.
  wait(75_000);
  expect(attempt().result).toMatchObject({ reason: 'timeout', timeUsedMs: 72_000 });
});

test('leaving records nothing and brings the practice targets back, and an unplayable level changes nothing', () => {
  // Compared without ids, as the targets that are put back need not have the same ones.
  const practice = targets().map(({ id, ...target }) => target);
  startChallenge(level(202));
  wait(8000);
  // Scores first, so that there would be something to record if leaving did record.
  shootAt(targets()[0]);
  abortChallenge();
  expect(startChallenge(packLevel({ stars: null }))).toBe(false);
  // Gives any timer left over from the abandoned attempt time to fire. A late target would then
  // show up beside the four of practice.
  wait(5000);
  expect(targets().map(({ id, ...target }) => target)).toEqual(practice);
  expect([attempt(), practice.length, challengePropsStore.get(), targetHpStore.get()]).toEqual([
    CHALLENGE_IDLE,
    4,
    [],
    {},
  ]);
  expect(challengePrefsStore.get().has('z-02')).toBe(false);
});
