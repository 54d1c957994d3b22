/** @jest-environment jsdom */
import { act } from 'react';
import { render, shownText } from '#/app/testing/render';
import { retryChallenge, startChallenge } from '#/sim/challenges/attempt';
import { bestOf, challengePrefsStore } from '#/sim/challenges/bestResults';
import type { ChallengeDef } from '#/sim/challenges/levels/records';
import { level, packLevel } from '#/sim/challenges/testing/levels';
import { playToTheEnd, shootAt } from '#/sim/challenges/testing/marksman';
import { enterSeededRange } from '#/sim/challenges/testing/visit';
import { targetsStore } from '#/sim/engine/targets/targetState';
import { fire } from '#/sim/engine/testing/range';
import { ChallengeHud } from './ChallengeHud';
import { ChallengeResult } from './ChallengeResult';

/**
 * Added to the aim for figures. A balloon has no chest, so both aimed shots go to the same point
 * on it.
 */
const CHEST = 1.2;
/**
 * What one head hit counts for on plain figures: 2 heads and 3 other hits make 5 × 2 + 3 = 13
 * goals.
 */
const HEAD_GOALS = 5;
const patrol = () => packLevel({ type: 'soldier', motion: [{ kind: 'slideX', rate: 1.3 }] });

/**
 * Keeps its own count of shots and scoring hits, then compares it with the header, the result card
 * and the stored best. The count starts at 0 on each call, so the second call passes only if the
 * retry has cleared the attempt's figures.
 */
async function expectTrueFigures(def: ChallengeDef, goalsOf: (heads: number, others: number) => number) {
  const zones: string[] = [];
  let shots = 0;
  /** By turns at the head, at the chest and into the air. */
  const shoot = (target = targetsStore.get()[0]) => {
    const chest = target.kind === 'balloon' ? 0 : CHEST;
    // The count is raised after the pick, so the first shot goes to the head, the second to the
    // chest and the third wide.
    const { hit } = [() => shootAt(target), () => shootAt(target, chest), () => fire({ az: 60 })][shots % 3]();
    shots += 1;
    if (hit?.scores) zones.push(hit.zoneId);
  };
  act(() => shoot());
  expect(shownText()).toContain(`HITS${zones.length}GOALS`);

  await act(async () => void playToTheEnd(shoot));
  const heads = zones.filter((zone) => zone === 'head').length;
  const goals = goalsOf(heads, zones.length - heads);
  // Without a miss the accuracy below would be 100% and prove little.
  expect(zones.length).toBeLessThan(shots);
  expect(shownText()).toContain(`ACCURACY${Math.round((100 * zones.length) / shots)}%`);
  // [^H]+ cannot run past the next H, which ties the shots to the hits that follow them.
  expect(shownText()).toMatch(RegExp(`SHOTS${shots}/[^H]+HITS${zones.length}GOALS${goals}/`));
  // The best outlives a retry, so a weaker second attempt may leave it above its own goals.
  expect(bestOf(challengePrefsStore.get(), def.id).bestHits).toBeGreaterThanOrEqual(goals);
}

test.each<[string, () => ChallengeDef, (heads: number, others: number) => number]>([
  ['balloons', () => level(1), (_, pops) => pops],
  ['a wave', () => level(33), (_, pops) => pops],
  ['figures', () => level(3), (heads, others) => HEAD_GOALS * heads + others],
  ['figures that take three hits', () => level(41), (heads, others) => HEAD_GOALS * heads + others],
  ['zombies', () => level(206), () => 10],
  ["a pack's patrol", patrol, (heads, others) => heads + others],
])('header, card and best result tell what was shot at %s, also after a retry', async (_, levelOf, goalsOf) => {
  await render(
    <>
      <ChallengeHud />
      <ChallengeResult view="fp" />
    </>,
  );
  jest.useFakeTimers();
  try {
    await act(() => enterSeededRange());
    const def = levelOf();
    act(() => void startChallenge(def));
    await expectTrueFigures(def, goalsOf);
    act(retryChallenge);
    await expectTrueFigures(def, goalsOf);
  } finally {
    // Restored even when an expectation fails, so that fake timers do not leak into the next case.
    jest.useRealTimers();
  }
});
