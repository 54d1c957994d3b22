/*
 * Decides when to offer a short survey and records its answers. Four stored values hold the state:
 * uses since the last offer, the number of offers, the time of the last one and the items already
 * answered. The order is to ask `shouldPromptSatisfaction`, call `markSatisfactionPrompted` for
 * the offer and give the answers to `submitSatisfaction`, which logs them and stores only which
 * items were answered. Updates of the stored values share one queue.
 */
import { conf } from '#/core/conf';
import { runExclusive } from '#/core/exclusive';
import { type Form, storedStrictly } from '#/core/stored';
import { log } from './log';
import { getTelemetryConsent } from './telemetryConsent';

const { minSessions, cooldownDays, maxPrompts, lowScoreMax, noteMaxLen } = conf.satisfaction;
const DAY_MS = 86_400_000;

/**
 * Missing, empty or unreadable text counts as 0, because `parseInt` then gives NaN.
 */
const asInteger: Form<number> = { parse: (text) => Number.parseInt(text ?? '', 10) || 0, format: String };
const asList: Form<string[]> = {
  // Splitting an empty text gives one empty item; the filter makes that an empty list.
  parse: (text) => (text ?? '').split(',').filter(Boolean),
  format: (items) => items.join(','),
};

const sessions = storedStrictly('halvorex.satisfaction.sessions', asInteger);
const prompts = storedStrictly('halvorex.satisfaction.prompts', asInteger);
const lastPrompt = storedStrictly('halvorex.satisfaction.lastPromptMs', asInteger);
const answeredItems = storedStrictly('halvorex.satisfaction.answered', asList);

/**
 * These names are what is stored as answered, so renaming one makes it pending again for those who
 * had answered it.
 */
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

const addOne = (count: number) => count + 1;

/** One update after another, so that none is lost. Never rejects: a lost count only delays the survey. */
async function update(job: () => Promise<unknown>): Promise<void> {
  await runExclusive('halvorex.satisfaction', job).catch(() => undefined);
}

export function recordUsageSession(): Promise<void> {
  return update(() => sessions.update(addOne));
}

export async function shouldPromptSatisfaction(now: number): Promise<boolean> {
  if (!getTelemetryConsent() || (await pendingItems()).length === 0) return false;
  try {
    if ((await prompts.read()) >= maxPrompts) return false;
    if ((await sessions.read()) < minSessions) return false;
    const last = await lastPrompt.read();
    // 0 means never offered. A last offer in the future gives a negative difference, so nothing is
    // offered until the clock has passed it by the whole cooldown.
    return last === 0 || now - last >= cooldownDays * DAY_MS;
  } catch {
    return false;
  }
}

export function markSatisfactionPrompted(now: number): Promise<void> {
  // All three writes are one job, so a use recorded meanwhile is added after the reset and not
  // wiped by it.
  return update(async () => {
    await lastPrompt.write(now);
    await prompts.update(addOne);
    await sessions.write(0);
  });
}

export async function pendingItems(): Promise<SatisfactionItem[]> {
  // A failed read counts as nothing answered, which leaves every item pending.
  const answered = await answeredItems.read().catch((): string[] => []);
  return SATISFACTION_ITEMS.filter((item) => !answered.includes(item));
}

export async function submitSatisfaction(answers: SatisfactionAnswers, appVersion?: string | null): Promise<void> {
  const { mostUsed, improveFirst, recommend } = answers;
  // 0, negative numbers and NaN count as no score, which also rules out a note.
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
  // Joined with what is stored, since items can be answered over several offers: `q3` and later a
  // rating give `q3,rating`. The set keeps a repeated item from being listed twice.
  await update(() => answeredItems.update((answered) => [...new Set([...answered, ...items])]));
}

export function cleanNote(note: string): string {
  // Redaction comes before the cut, which could otherwise leave a piece of an address that the
  // pattern no longer matches. Trimming does too, so that outer blanks do not use up the length.
  return note
    .replace(/[A-Za-z0-9._%+-]+@[A-Za-z0-9.-]+\.[A-Za-z]{2,}/g, '[redacted]')
    .replace(/\+?\d[\d\s().-]{7,}\d/g, '[redacted]')
    .trim()
    .slice(0, noteMaxLen);
}
