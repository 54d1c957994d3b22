/*
 * Checks when the survey is offered, what a submitted answer logs and marks as done, and how notes
 * are cleaned. Before each test the counters are written straight to storage as 8 uses, no offer
 * and no answers, and consent is given. The limits that the cases rest on are 8 uses, 3 offers and
 * 60 days between offers.
 */
import { secureStorage } from '#/platform/storage/secureStorage';
import { log } from './log';
import {
  cleanNote,
  markSatisfactionPrompted,
  pendingItems,
  recordUsageSession,
  type SatisfactionAnswers,
  shouldPromptSatisfaction,
  submitSatisfaction,
} from './satisfaction';
import { setTelemetryConsent } from './telemetryConsent';

const DAY = 86_400_000;
const NOW = 1000 * DAY;

const store = (values: Record<string, string>) =>
  Promise.all(Object.entries(values).map(([key, value]) => secureStorage.set(`halvorex.satisfaction.${key}`, value)));

beforeEach(async () => {
  await store({ sessions: '8', prompts: '0', lastPromptMs: '', answered: '' });
  await setTelemetryConsent(true);
});

// The rows override values of an otherwise eligible state. The 59-day row is one millisecond short
// of 60 days, a future offer gives a negative wait, and unreadable text counts as 0, which means
// never offered.
test.each([
  ['enough use, never offered', {}, true],
  ['too little use', { sessions: '7' }, false],
  ['offered three times', { prompts: '3' }, false],
  ['everything answered', { answered: 'q3,rating,q1,q2' }, false],
  ['59 days after the last offer', { lastPromptMs: String(NOW - 60 * DAY + 1) }, false],
  ['60 days after the last offer', { lastPromptMs: String(NOW - 60 * DAY) }, true],
  ['last offer in the future', { lastPromptMs: String(NOW + DAY) }, false],
  ['unreadable counters', { prompts: 'x', lastPromptMs: 'x' }, true],
])('%s', async (_, values, offered) => {
  await store(values);
  expect(await shouldPromptSatisfaction(NOW)).toBe(offered);
});

test('uses are counted from the last offer, all of them, with or without consent', async () => {
  await markSatisfactionPrompted(NOW);
  await setTelemetryConsent(false);
  // Eight overlapping updates from 0 reach exactly the minimum, so a single lost one would keep
  // the last check from passing.
  await Promise.all(Array.from({ length: 8 }, recordUsageSession));
  const later = NOW + 60 * DAY;
  expect(await shouldPromptSatisfaction(later)).toBe(false);
  await setTelemetryConsent(true);
  expect(await shouldPromptSatisfaction(later)).toBe(true);
  expect(await secureStorage.get('halvorex.satisfaction.prompts')).toBe('1');
});

// The note is kept with a score of 2 but not with 4, and a blank one is left out. Items without an
// answer stay pending in their fixed order.
test.each<[SatisfactionAnswers, string, object, string[]]>([
  [{ score: 4, note: 'x' }, 'satisfaction 4/5', { score: 4 }, ['q1', 'q2', 'q3']],
  [{ score: 2, note: ' slow ' }, 'satisfaction 2/5', { score: 2, note: 'slow' }, ['q1', 'q2', 'q3']],
  [{ score: 1, note: '  ' }, 'satisfaction 1/5', { score: 1 }, ['q1', 'q2', 'q3']],
  [{ recommend: 'yes' }, 'satisfaction', { recommend: 'yes' }, ['rating', 'q1', 'q2']],
])('submitting %j', async (answers, message, context, pending) => {
  await submitSatisfaction(answers, '1.2.3');
  const event = log.recentEvents().at(-1);
  expect(event).toMatchObject({ type: 'satisfaction.telemetry.rated', level: 'info', message });
  expect(event?.context).toEqual({ ...context, appVersion: '1.2.3' });
  expect(await pendingItems()).toEqual(pending);
});

// A number needs at least nine characters from first to last digit, so the date goes but the eight
// digits stay. In the last row 495 letters, a space and `[red` make 500, which shows that
// redaction comes before the cut.
test.each([
  ['write to Jo.Doe+x@mail.example.org.', 'write to [redacted].'],
  ['call +34 (600) 123-456 now', 'call [redacted] now'],
  ['since 2026-01-02', 'since [redacted]'],
  ['code 12345678', 'code 12345678'],
  [`${'a'.repeat(495)} a@b.co`, `${'a'.repeat(495)} [red`],
])('a note is cleaned: %s', (note, cleaned) => {
  expect(cleanNote(note)).toBe(cleaned);
});

test('a broken storage offers nothing and never throws', async () => {
  const get = jest.spyOn(secureStorage, 'get').mockRejectedValue(new Error('locked'));
  await recordUsageSession();
  await markSatisfactionPrompted(NOW);
  await submitSatisfaction({ score: 5 });
  expect(await shouldPromptSatisfaction(NOW)).toBe(false);
  get.mockRestore();
});
