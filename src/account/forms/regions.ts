import { countryByName } from '#/account/countries';
import names from './regionNames.json';

/** By country code. Forms load this module when they first need it, for the names are many. */
export const REGIONS: Readonly<Record<string, readonly string[]>> = Object.fromEntries(
  Object.entries(names).map(([code, list]) => [code, list.split('|')]),
);

export const regionsForCode = (code?: string | null): string[] =>
  code && Object.hasOwn(REGIONS, code) ? [...REGIONS[code]] : [];

export const regionsForCountryName = (name?: string | null): string[] => regionsForCode(countryByName(name)?.code);
