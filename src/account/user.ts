import * as v from 'valibot';
import { orNull } from '#/core/schema';
import type { Lang, Units } from '#/i18n/languages';

export interface User {
  id: string | number;
  email: string;
  name: string;
  callsign: string;
  role: 'operator' | 'organizer' | 'referee';
  membership: 'member' | 'captain' | 'organizer';
  team: { name: string } | null;
  avatar: string | null;
  lang: Lang;
  units: Units;
  country: string | null;
  region: string | null;
  city: string | null;
  phone: string | null;
  birthdate: string | null;
}

const words = (odd: string) => v.optional(v.fallback(v.string(), odd));
const text = v.optional(orNull(v.string()));

const fields = v.looseObject({
  id: v.union([v.string(), v.number()]),
  email: v.string(),
  name: words(''),
  callsign: words(''),
  role: words('operator'),
  membership: words('member'),
  team: v.optional(orNull(v.looseObject({ name: v.string() }))),
  ...v.entriesFromList(['avatar', 'country', 'region', 'city', 'phone', 'birthdate'], text),
});

/** The session rests on `id` and `email`. Any other field that is odd reads as empty, and the rest stays as it came. */
export const userSchema = v.pipe(
  fields,
  v.transform((record) => record as object as User),
);
