import { conf } from '#/core/conf';
import { runExclusive } from '#/core/exclusive';
import { secureStorage } from '#/platform/storage/secureStorage';
import { log } from './log';
import { getTelemetryConsent } from './telemetryConsent';

const { minSessions, cooldownDays, maxPrompts, lowScoreMax, noteMaxLen } = conf.satisfaction;
const DAY_MS = 86_400_000;

const SESSIONS = 'halvorex.satisfaction.sessions';
const PROMPTS = 'halvorex.satisfaction.prompts';
const LAST_PROMPT = 'halvorex.satisfaction.lastPromptMs';
const ANSWERED = 'halvorex.satisfaction.answered';

export const SATISFACTION_ITEMS = ['rating', 'q1', 'q2', 'q3'] as const;
export type SatisfactionItem = (typeof SATISFACTION_ITEMS)[number];

/** The answers to choose from, in display order. */
export const SATISFACTION_CHOICES = {
  q1: ['sim', 'hopup', 'chrono', 'marks', 'gps', 'equip', 'games'],
  q2: ['accuracy', 'content', 'perf', 'ar', 'tools', 'mp'],
  q3: ['yes', 'maybe', 'no'],
} as const;

type Choice<Question extends keyof typeof SATISFACTION_CHOICES> = (typeof SATISFACTION_CHOICES)[Question][number];

export interface SatisfactionAnswers {
  /** 1 to 5 */
  score?: number;
  /** Only taken with a low score. */
  note?: string;
  mostUsed?: Choice<'q1'>;
  improveFirst?: Choice<'q2'>;
  recommend?: Choice<'q3'>;
}

const readNumber = async (key: string) => Number.parseInt((await secureStorage.get(key)) ?? '', 10) || 0;
const addOne = async (key: string) => secureStorage.set(key, String((await readNumber(key)) + 1));

/** One update after another, so that none is lost. Never rejects: a lost count only delays the survey. */
const update = (job: () => Promise<void>) => runExclusive('halvorex.satisfaction', job).catch(() => undefined);

export function recordUsageSession(): Promise<void> {
  return update(() => addOne(SESSIONS));
}

export async function shouldPromptSatisfaction(now: number): Promise<boolean> {
  if (!getTelemetryConsent() || (await pendingItems()).length === 0) return false;
  try {
    if ((await readNumber(PROMPTS)) >= maxPrompts) return false;
    if ((await readNumber(SESSIONS)) < minSessions) return false;
    const last = await readNumber(LAST_PROMPT);
    return last === 0 || now - last >= cooldownDays * DAY_MS;
  } catch {
    return false;
  }
}

export function markSatisfactionPrompted(now: number): Promise<void> {
  return update(async () => {
    await secureStorage.set(LAST_PROMPT, String(now));
    await addOne(PROMPTS);
    await secureStorage.set(SESSIONS, '0');
  });
}

export async function pendingItems(): Promise<SatisfactionItem[]> {
  const answered = await readAnswered().catch((): string[] => []);
  return SATISFACTION_ITEMS.filter((item) => !answered.includes(item));
}

export async function submitSatisfaction(answers: SatisfactionAnswers, appVersion?: string | null): Promise<void> {
  const { mostUsed, improveFirst, recommend } = answers;
  const score = answers.score && answers.score >= 1 ? answers.score : undefined;
  const note = score && score <= lowScoreMax && answers.note ? cleanNote(answers.note) : '';
  log.info('satisfaction.telemetry.rated', score ? `satisfaction ${score}/5` : 'satisfaction', {
    score,
    note: note || undefined,
    mostUsed: mostUsed || undefined,
    improveFirst: improveFirst || undefined,
    recommend: recommend || undefined,
    appVersion: appVersion ?? undefined,
  });

  const given = { rating: score, q1: mostUsed, q2: improveFirst, q3: recommend };
  const items = SATISFACTION_ITEMS.filter((item) => given[item]);
  if (items.length === 0) return;
  await update(async () => {
    const all = new Set([...(await readAnswered()), ...items]);
    await secureStorage.set(ANSWERED, [...all].join(','));
  });
}

async function readAnswered(): Promise<string[]> {
  return ((await secureStorage.get(ANSWERED)) ?? '').split(',').filter(Boolean);
}

export function cleanNote(note: string): string {
  return note
    .replace(/[A-Za-z0-9._%+-]+@[A-Za-z0-9.-]+\.[A-Za-z]{2,}/g, '[redacted]')
    .replace(/\+?\d[\d\s().-]{7,}\d/g, '[redacted]')
    .trim()
    .slice(0, noteMaxLen);
}
