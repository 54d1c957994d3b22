/** Times the hash of the offline sign-in, and how long at a stretch it keeps the screens waiting. */
import './hermesGaps';
import { deriveHash } from '#/account/passwordHash';
import { conf } from '#/core/conf';
import { reportTimes } from './timing';

/** Only a timer shows that the event loop had a turn: a promise's continuation runs before it gets one. */
const nextTurn = () => new Promise((resolve) => setTimeout(resolve, 0));

async function measure(): Promise<{ wholeMs: number; longestMs: number }> {
  const { saltBytes, ...params } = conf.security.kdf;
  const start = performance.now();
  let done = false;
  const hash = deriveHash('Quiet-Ridge-42', '5a'.repeat(saltBytes), params).finally(() => {
    done = true;
  });
  let last = start;
  let longestMs = 0;
  while (!done) {
    await nextTurn();
    const now = performance.now();
    longestMs = Math.max(longestMs, now - last);
    last = now;
  }
  await hash;
  return { wholeMs: last - start, longestMs };
}

async function main(): Promise<void> {
  const rounds = [await measure(), await measure(), await measure()];
  reportTimes('whole hash', [Math.min(...rounds.map(({ wholeMs }) => wholeMs))]);
  reportTimes('longest stretch without a turn', [Math.min(...rounds.map(({ longestMs }) => longestMs))]);
}

void main();
