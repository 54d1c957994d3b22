import { log } from '#/core/diagnostics/log';
import { documents } from '#/platform/storage/files';
import { type ChronoLog, installChronoFileLog } from './fileLog';
import { chronoMark, chronoReset } from './trace';

installChronoFileLog();
const { __chronoLog: chronoLog } = globalThis as unknown as { __chronoLog: ChronoLog };

beforeEach(() => documents.remove('chrono-logs'));
afterEach(() => jest.useRealTimers());

test('each run has its file, and the newest eight stay', async () => {
  jest.useFakeTimers({ now: new Date('2026-05-01T10:00:00Z') });
  for (let run = 0; run < 9; run++) {
    chronoReset('a/../b c');
    chronoMark({ run });
    jest.advanceTimersByTime(1000);
  }
  const names = (await chronoLog.files()).map((file) => (file as { name: string }).name);
  expect(names).toHaveLength(8);
  expect(names[7]).toBe('chrono-2026-05-01T10-00-01-000Z-abc.ndjson');
  expect(await chronoLog.read(names[0])).toBe(
    '{"k":"run","label":"a/../b c","at":"2026-05-01T10:00:08.000Z","rawRateHz":14700}\n{"k":"mark","run":8}\n',
  );
  expect(await chronoLog.read(names[1])).toContain('"run":7');
});

test('nothing outside the folder is read', async () => {
  const readText = jest.spyOn(documents, 'readText');
  expect(await chronoLog.read('../SQLite/equipment.db')).toMatch(/^Error/);
  expect(readText).toHaveBeenCalledWith('chrono-logs/equipment.db');
});

test('a file that cannot be made is reported, and the run goes on without one', async () => {
  jest.spyOn(documents, 'writeText').mockRejectedValueOnce(new Error('disk full'));
  chronoReset('measure');
  chronoMark({ done: true });
  expect([await chronoLog.files(), chronoLog.path()]).toEqual([[], null]);
  expect(log.recentEvents().map(({ type }) => type)).toEqual(['chrono_log_rotate']);
});
