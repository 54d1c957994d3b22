import * as v from 'valibot';
import { orNull, soundItems, within } from '#/core/schema';

// The fields of the server's records that a screen can do without: what is missing or of another kind reads as empty.

export const text = orNull(v.string());
export const number = orNull(v.number());
// A map with a place off the Earth stays blank.
export const latitude = within(90);
export const longitude = within(180);

export const count = v.fallback(v.number(), 0);
export const flag = v.fallback(v.boolean(), false);

export const list = <Schema extends v.GenericSchema>(item: Schema) => v.fallback(soundItems(item), () => []);

/** A record within a record. Where it is missing, all its fields are empty. */
export function group<Entries extends v.ObjectEntries>(entries: Entries) {
  const record = v.object(entries);
  return v.fallback(record, () => v.parse(record, {}));
}
