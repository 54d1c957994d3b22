import { HalvorexAruco } from './HalvorexAruco';
import { hostedPage } from './VisionHost';

const detect = (photo: string) => HalvorexAruco.detect(photo, 'DICT_4X4_50').catch((error: Error) => error.message);
const pass = (ms = 0) => jest.advanceTimersByTimeAsync(ms);

/** Plays the page that is mounted now. */
async function startPage() {
  await pass();
  const page = hostedPage.get();
  if (!page) throw new Error('No page is mounted');
  const { ref, onMessage, onFailure } = page.props;
  const photos: string[] = [];
  Object.assign(ref ?? {}, { current: { send: (job: string) => photos.push(JSON.parse(job).photo) } });
  onMessage?.('ready');
  return {
    key: page.key,
    photos,
    answer: (answer: object) => onMessage?.(JSON.stringify(answer)),
    crash: () => onFailure?.('process', null),
  };
}

beforeEach(() => jest.useFakeTimers());
afterEach(async () => {
  await pass(60_000);
  expect(hostedPage.get()).toBeNull();
});

test('photos take turns on one page, and a bad one spoils no other', async () => {
  const results = Promise.all([detect('a'), detect('b')]);
  const page = await startPage();
  expect(page.photos).toEqual(['a']);
  page.answer({ error: 'undecodable' });
  await pass();
  expect(page.photos).toEqual(['a', 'b']);
  page.answer({ result: { width: 2 } });
  expect(await results).toEqual(['undecodable', { width: 2 }]);
});

test('after a crash a fresh page gets the photo, once', async () => {
  const result = detect('a');
  const first = await startPage();
  first.crash();
  const second = await startPage();
  expect(second.key).not.toBe(first.key);
  expect(second.photos).toEqual(['a']);
  second.crash();
  expect(await result).toMatch(/failed/);
});

test("a page that hangs is given up, and its late answer is not the next photo's", async () => {
  const results = Promise.all([detect('a'), detect('b')]);
  const stuck = await startPage();
  await pass(30_000);
  const fresh = await startPage();
  stuck.answer({ result: 'of a' });
  fresh.answer({ result: 'of b' });
  expect(await results).toEqual([expect.stringMatching(/did not answer/), 'of b']);
});
