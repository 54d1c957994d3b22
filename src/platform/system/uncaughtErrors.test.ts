// By its full name: the tests otherwise run on the browser's module.
const { onUncaughtError }: typeof import('./uncaughtErrors') = require('./uncaughtErrors.ts');

jest.useFakeTimers();

const never = () => new Promise<void>(() => {});
const sending = () => new Promise<void>((resolve) => setTimeout(resolve, 300));
function failing(): never {
  throw new Error('listener');
}

test.each([
  { case: 'once a fatal error is reported', isFatal: true, report: sending, afterMs: 300 },
  { case: 'though the report never arrives', isFatal: true, report: never, afterMs: 2000 },
  { case: 'though the listener fails', isFatal: true, report: failing, afterMs: 0 },
  { case: 'at once where the app lives on', isFatal: false, report: never, afterMs: 0 },
])("the runtime's own handler runs $case", async ({ isFatal, report, afterMs }) => {
  const start = Date.now();
  const calls: unknown[] = [];
  let handler = (...args: unknown[]) => void calls.push([...args, Date.now() - start]);
  const runtime = {
    getGlobalHandler: () => handler,
    setGlobalHandler: (next: typeof handler) => {
      handler = next;
    },
  };
  Object.assign(globalThis, { ErrorUtils: runtime });
  const listener = jest.fn(report);
  onUncaughtError(listener);
  handler('broken', isFatal);
  await jest.runAllTimersAsync();
  expect(listener.mock.calls).toEqual([['broken', isFatal]]);
  expect(calls).toEqual([['broken', isFatal, afterMs]]);
});
