import * as v from 'valibot';
import { isRecord } from './json';

/** Any record, as it is and with its fields taken on trust: for what only this app writes. */
export const trustedRecord = <Value>() => v.custom<Value>(isRecord);

/** A record in which each of these fields may be missing or null. A list is refused, which `v.object` would let pass. */
export function sparseRecord(fields: Record<string, v.GenericSchema>) {
  const entries = Object.entries(fields).map(([name, schema]) => [name, v.nullish(schema)] as const);
  return v.pipe(trustedRecord<Record<string, unknown>>(), v.object(Object.fromEntries(entries)));
}

/** What is missing, or of another kind, counts as null. */
export const orNull = <Schema extends v.GenericSchema>(schema: Schema) => v.fallback(v.nullable(schema), null);

/** A number that is no further from 0. */
export const within = (limit: number) => v.pipe(v.number(), v.minValue(-limit), v.maxValue(limit));

/** A list without the items that don't fit: one bad row must not cost the others. */
export const soundItems = <Schema extends v.GenericSchema>(item: Schema) =>
  v.pipe(
    v.array(orNull(item)),
    v.transform((items) => items.filter((entry) => entry !== null) as v.InferOutput<Schema>[]),
  );
