import { isDiskFull } from './diskFull';

test.each([
  [new DOMException('Encountered full disk while committing.', 'QuotaExceededError'), true],
  [new Error("Calling the 'runAsync' function has failed\n→ Caused by: Error code 13: database or disk is full"), true],
  [new Error('write failed: ENOSPC (No space left on device)'), true],
  [new Error('Error code 10: disk I/O error'), false],
  [undefined, false],
])('%s comes from a full disk: %s', (error, full) => {
  expect(isDiskFull(error)).toBe(full);
});
