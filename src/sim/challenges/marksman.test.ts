/** @jest-environment jsdom */
import { startChallenge } from './attempt';
import { ALL_CHALLENGES } from './levels/levels';
import { playToTheEnd } from './testing/marksman';
import { enterSeededRange } from './testing/visit';

jest.useFakeTimers({ now: 1_700_000_000_000 });

test('a marksman ends every level, with three stars', async () => {
  await enterSeededRange();
  const shortOfThree = ALL_CHALLENGES.flatMap((def) => {
    startChallenge(def);
    const result = playToTheEnd();
    return result?.stars === 3 ? [] : { id: def.id, ...result };
  });
  expect(shortOfThree).toEqual([]);
});
