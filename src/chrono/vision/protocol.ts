import type { ImpactSearch } from './impacts/detectImpacts';

export type Job =
  | { kind: 'markers'; photo: string }
  | { kind: 'red'; photo: string; search: ImpactSearch; hsv: readonly number[] }
  | { kind: 'auto'; photo: string; search: ImpactSearch };

/** The page's first message. From then on it answers each job, sent as JSON, with an `Answer`. */
export const READY = 'ready';

export type Answer = { result: unknown } | { error: string };
