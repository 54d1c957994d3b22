/*
 * Checks that callers share one running copy of a file and that a failed one is not kept. The fake
 * asset's download stays open until the test settles it through mockCopies.
 */
import type { ArFiles } from './contract';

const mockCopies: { done(): void; fail(error: Error): void }[] = [];

jest.mock('expo-asset', () => ({
  Asset: class {
    static fromModule = (id: number) => ({ hash: `hash${id}`, uri: `resource${id}`, width: 4, height: 2 });
    constructor(record: object) {
      Object.assign(this, record);
    }
    downloadAsync() {
      return new Promise((resolve, fail) => {
        mockCopies.push({ done: () => resolve(Object.assign(this, { localUri: 'file:///copy' })), fail });
      });
    }
  },
}));
jest.mock('expo-file-system', () => ({}));

// With its ending, or the browser's would be taken.
const { arFiles } = jest.requireActual<{ arFiles: ArFiles }>('./arFiles.ts');

test('the phone never makes two copies of a file at once, and tries again after a failure', async () => {
  const failing = arFiles.makeLocal(1);
  // makeLocal reaches the download before its first await, so the entry is already there.
  mockCopies[0].fail(new Error('No room'));
  await expect(failing).rejects.toThrow('No room');

  void arFiles.makeLocal(1);
  const picture = arFiles.picture(1);
  // One copy that failed, and one that both callers share.
  expect(mockCopies).toHaveLength(2);
  mockCopies[1].done();
  expect(await picture).toEqual({ localUri: 'file:///copy', width: 4, height: 2 });
});
