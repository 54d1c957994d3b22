/** @jest-environment node */
import { createLimiter } from './limiter';

// The clock stands still, so no key grows old; take has to avoid walking all the keys to finish
// within 5 seconds.
test('whoever makes up keys by the thousand keeps nobody else waiting', async () => {
  const limiter = createLimiter(10, 60_000, () => 0);
  for (let made = 0; made < 30_000; made++) {
    limiter.take(`made up ${made}`);
    // Lets the time-out below strike.
    if (made % 1000 === 0) await new Promise(setImmediate);
  }
}, 5000);
