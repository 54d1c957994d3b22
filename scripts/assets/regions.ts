/** Writes the region names of every country. Run it again after an update of the data package. */
import { writeFileSync } from 'node:fs';
import { allCountries } from 'country-region-data';
import { COUNTRIES } from '#/account/countries';

const MISSPELT: Record<string, string> = {
  'Anu Cap': 'Au Cap',
  'Appenzell Innerhoden': 'Appenzell Innerrhoden',
  Attikḯ: 'Attikí',
  'Diefo Martin': 'Diego Martin',
  'Nakhon Phathom': 'Nakhon Pathom',
  'Saaremaa (Kuessaare)': 'Saaremaa (Kuressaare)',
  'Saba Isand': 'Saba Island',
};

/** Spain's list is one of provinces, but for these communities. */
const OUT_OF_PLACE = ['Andalucìa', 'Aragòn', 'Canarias'];

const regionsOf = new Map<string, string[]>(
  allCountries.map(([, code, regions]) => [
    code,
    regions.map(([name]) => MISSPELT[name] ?? name).filter((name) => code !== 'ES' || !OUT_OF_PLACE.includes(name)),
  ]),
);

const table: Record<string, string> = {};
for (const { code } of COUNTRIES) {
  const names = regionsOf.get(code);
  if (names?.length) table[code] = names.join('|');
}
writeFileSync('src/account/forms/regionNames.json', `${JSON.stringify(table, null, 2)}\n`);
