// By its full name: the tests otherwise run on the browser's module.
const { onUncaughtError }: typeof import('./uncaughtErrors') = require('./uncaughtErrors.ts');

test("the runtime's own handler still runs, last, even when the listener fails", () => {
  const calls: unknown[] = [];
  let handler = (error: unknown, isFatal?: boolean) => void calls.push(['own', error, isFatal]);
  const runtime = {
    getGlobalHandler: () => handler,
    setGlobalHandler: (next: typeof handler) => {
      handler = next;
    },
  };
  Object.assign(globalThis, { ErrorUtils: runtime });
  onUncaughtError((error, isFatal) => {
    calls.push(['listener', error, isFatal]);
    throw new Error('listener');
  });
  handler('broken', true);
  expect(calls).toEqual([
    ['listener', 'broken', true],
    ['own', 'broken', true],
  ]);
});
