import { secureStorage } from '#/platform/storage/secureStorage';
import { hasSeen, markSeen, markToday, seenToday } from './seen';

test('a hint is seen once marked, and only by its own marker', async () => {
  await secureStorage.set('halvorex.seen.old', 'true');
  expect(await hasSeen('old')).toBe(false);
  await markSeen('hint');
  expect([await hasSeen('hint'), await hasSeen('other')]).toEqual([true, false]);
});

test('a daily notice comes back after local midnight', async () => {
  jest.useFakeTimers({ now: new Date(2026, 0, 9, 23, 59) });
  await markToday('notice');
  expect(await secureStorage.get('halvorex.seenday.notice')).toBe('2026-01-09');
  expect(await seenToday('notice')).toBe(true);
  jest.setSystemTime(new Date(2026, 0, 10, 0, 1));
  expect(await seenToday('notice')).toBe(false);
  jest.useRealTimers();
});

test('a broken storage counts as not seen and never throws', async () => {
  jest.spyOn(secureStorage, 'get').mockRejectedValue(new Error('locked'));
  jest.spyOn(secureStorage, 'set').mockRejectedValue(new Error('locked'));
  await markSeen('hint');
  expect([await hasSeen('hint'), await seenToday('notice')]).toEqual([false, false]);
});
