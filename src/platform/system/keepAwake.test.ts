// By its full name: the tests otherwise run on the browser's module.
const { keepAwake }: typeof import('./keepAwake') = require('./keepAwake.ts');

let mockWindow: { staysOn: boolean } | null = { staysOn: false };

/** As the package does it: only the first hold keeps the window on. */
jest.mock('expo-keep-awake', () => {
  const tags = new Set<string>();
  const inWindow = (job: (open: { staysOn: boolean }) => void) => async (tag: string) => {
    if (!mockWindow) throw new Error('The current activity is no longer available');
    job(mockWindow);
    return tag;
  };
  return {
    activateKeepAwakeAsync: (tag: string) =>
      inWindow((open) => {
        if (tags.size === 0) open.staysOn = true;
        tags.add(tag);
      })(tag),
    deactivateKeepAwake: (tag: string) =>
      inWindow((open) => {
        if (tags.delete(tag) && tags.size === 0) open.staysOn = false;
      })(tag),
  };
});

test('a screen stays on in a new window, too, when the last one went away with its hold', async () => {
  const release = keepAwake.hold();
  expect(mockWindow).toEqual({ staysOn: true });
  mockWindow = null;
  release();
  await Promise.resolve();
  await Promise.resolve();
  mockWindow = { staysOn: false };
  keepAwake.hold();
  expect(mockWindow).toEqual({ staysOn: true });
});
