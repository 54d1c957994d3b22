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
