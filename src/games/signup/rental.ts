import * as v from 'valibot';
import { orNull } from '#/core/schema';
import { count, flag, list, text } from '#/games/answers';

/** Only ever compared, and sent back as it came. */
export const serverId = v.union([v.string(), v.number()]);
type ServerId = v.InferOutput<typeof serverId>;

const words = v.fallback(v.string(), '');

const optionSchema = v.object({
  id: serverId,
  /** A unit without one can be looked at but not picked. */
  item_id: orNull(serverId),
  name: words,
  brand: text,
  sold_out: flag,
  available: count,
  photo: text,
  model_url: text,
  role: orNull(v.object({ color: text, label: words, name: words })),
  specs: list(v.object({ l: v.string(), v: v.union([v.string(), v.number()]) })),
});

const categorySchema = v.object({ key: v.string(), label: words, in_base: flag, options: list(optionSchema) });

export const packageSchema = v.object({
  id: serverId,
  name: words,
  // No fallback: a package must not look free because its price got lost.
  price: v.number(),
  currency: text,
  sold_out: flag,
  available: count,
  includes: text,
  categories: list(categorySchema),
});

export type RentalOption = v.InferOutput<typeof optionSchema>;
export type RentalCategory = v.InferOutput<typeof categorySchema>;
export type RentalPackage = v.InferOutput<typeof packageSchema>;

export interface PackageChoice {
  packageId: ServerId | null;
  /** A category's key, and the `item_id` of the unit chosen in it. */
  picks: Record<string, ServerId>;
}

export const NO_CHOICE: PackageChoice = { packageId: null, picks: {} };

/** A package with the first unit to be had in each category. */
export function defaultChoice({ id, categories }: RentalPackage): PackageChoice {
  const picks = categories.flatMap(({ key, options }) => {
    const first = options.find(({ sold_out, item_id }) => !sold_out && item_id !== null);
    return first ? [[key, first.item_id]] : [];
  });
  return { packageId: id, picks: Object.fromEntries(picks) };
}
