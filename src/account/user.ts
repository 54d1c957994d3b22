import * as v from 'valibot';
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

const identified = v.object({ id: v.union([v.string(), v.number()]), email: v.string() });

/** Checks what the session rests on, and keeps the record whole. */
export const userSchema = v.custom<User>((record) => v.is(identified, record));
