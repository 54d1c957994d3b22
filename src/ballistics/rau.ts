import * as v from 'valibot';
import { conf } from '#/core/conf';
import { fps020Equivalent } from './physics';

/** A power category, built in or from the server. */
export interface RauCategory {
  key: string;
  color: string;
  /** Muzzle speed limit with a 0.20 g BB. */
  fps020: number;
  fps034?: number;
  /** Minimum engagement distance. */
  medM: number;
  /** The same on full auto. */
  medAutoM?: number;
  fireMode: 'semiauto' | 'semi' | 'bolt';
}

const amount = v.pipe(v.number(), v.finite(), v.minValue(0));

// A country may have colours and fire modes of its own.
const CategorySchema = v.object({
  ...v.entriesFromList(['key', 'color', 'fireMode'], v.string()),
  fps020: amount,
  fps034: v.nullish(amount),
  medM: amount,
  medAutoM: v.nullish(amount),
});
const TableSchema = v.pipe(v.array(CategorySchema), v.maxLength(100));

/** All or nothing: without one of its rows a table would put replicas into the wrong category. */
export const isRauTable = (table: unknown): table is RauCategory[] => v.is(TableSchema, table);

export const RAU_CATEGORIES: readonly RauCategory[] = conf.regulation.rau;

/** The first category, in list order, whose limit the replica keeps; null above every limit. */
export function classifyRauIn(categories: readonly RauCategory[], massG: number, mps: number): RauCategory | null {
  if (!(massG > 0 && mps > 0)) return null;
  const fps = fps020Equivalent(massG, mps);
  // Without the margin, rounding would push a replica exactly at a limit into the next category.
  return categories.find((category) => fps <= category.fps020 + 1e-6) ?? null;
}

export const classifyRau = (massG: number, mps: number): RauCategory | null =>
  classifyRauIn(RAU_CATEGORIES, massG, mps);
