/*
 * Answers with the field rules of a country: facts and power classes from the tables here, the
 * text from a Markdown file. findEdition settles which edition fits the asked country and
 * language, and everything after it goes by that edition. Each edition therefore needs a file in
 * rulesets named after its country and language, such as DE.en.md.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Routes } from './http/app';
import { HttpError } from './http/error';

interface PowerClass {
  key: string;
  color: string;
  fps020: number;
  medM: number;
  medAutoM?: number;
  fireMode: 'semiauto' | 'semi' | 'bolt';
}

interface Edition {
  country: string;
  lang: string;
  title: string;
  version: string;
  updatedAt: string;
}

export const POWER_CLASSES_AR: PowerClass[] = [
  { key: 'r1', color: 'white', fps020: 330, medM: 0, medAutoM: 8, fireMode: 'semiauto' },
  { key: 'r2', color: 'green', fps020: 400, medM: 10, fireMode: 'semiauto' },
  { key: 'r3', color: 'yellow', fps020: 430, medM: 15, fireMode: 'semiauto' },
  { key: 'r4', color: 'red', fps020: 500, medM: 20, fireMode: 'semi' },
  { key: 'r5', color: 'black', fps020: 600, medM: 30, fireMode: 'bolt' },
];

/** The United States stand for a ruleset without power classes of its own. */
const POWER_CLASSES: Record<string, PowerClass[] | undefined> = {
  AR: POWER_CLASSES_AR,
  DE: [
    { key: 'r1', color: 'white', fps020: 330, medM: 3, medAutoM: 10, fireMode: 'semiauto' },
    { key: 'r2', color: 'green', fps020: 410, medM: 15, fireMode: 'semi' },
    { key: 'r5', color: 'black', fps020: 550, medM: 30, fireMode: 'bolt' },
  ],
  ES: [
    { key: 'r1', color: 'white', fps020: 350, medM: 5, medAutoM: 10, fireMode: 'semiauto' },
    { key: 'r3', color: 'yellow', fps020: 400, medM: 15, fireMode: 'semiauto' },
    { key: 'r4', color: 'red', fps020: 450, medM: 20, fireMode: 'semi' },
    { key: 'r5', color: 'black', fps020: 500, medM: 30, fireMode: 'bolt' },
  ],
};

/** Each edition has a change stamp of its own, so that an app that changes its language fetches the other text. */
const EDITIONS: Edition[] = [
  { country: 'AR', lang: 'es', title: 'Reglamento de campo', version: '2.1', updatedAt: '2026-02-10T12:00:00Z' },
  { country: 'AR', lang: 'en', title: 'Field ruleset', version: '2.1', updatedAt: '2026-02-14T12:00:00Z' },
  { country: 'DE', lang: 'de', title: 'Spielfeldordnung', version: '1.4', updatedAt: '2026-01-20T12:00:00Z' },
  { country: 'DE', lang: 'en', title: 'Field rules', version: '1.4', updatedAt: '2026-01-22T12:00:00Z' },
  { country: 'ES', lang: 'es', title: 'Normas de juego', version: '3.0', updatedAt: '2026-03-02T12:00:00Z' },
  { country: 'ES', lang: 'en', title: 'Rules of play', version: '3.0', updatedAt: '2026-03-05T12:00:00Z' },
  { country: 'US', lang: 'en', title: 'Field safety guide', version: '1.0', updatedAt: '2025-11-30T12:00:00Z' },
];

/**
 * The asked language comes first, then English, then the country's first edition; an unknown
 * country gives undefined. For "de" and "fr" the country becomes DE, no French edition is found,
 * and the English one is returned.
 */
function findEdition(country: string, lang: string): Edition | undefined {
  // Just the country is made upper case; the language has to match as written.
  const editions = EDITIONS.filter((edition) => edition.country === country.toUpperCase());
  return (
    editions.find((edition) => edition.lang === lang) ??
    editions.find((edition) => edition.lang === 'en') ??
    editions[0]
  );
}

export const regulationRoutes: Routes = {
  'GET /regulations/:country': ({ params, query }) => {
    const edition = findEdition(params.country as string, query.get('lang') ?? 'en');
    if (!edition) throw new HttpError(404, 'no_ruleset', 'No ruleset has been published for this country.');
    const { country, lang, title, version, updatedAt } = edition;
    // country and lang are those of the edition found, not those asked for, so a caller can notice
    // a fallback. US has no entry in POWER_CLASSES, so its categories are undefined, which JSON
    // leaves out.
    const facts = {
      country,
      lang,
      title,
      org: 'Halvorex sample data',
      version_label: `v${version}`,
      updated_at: updatedAt,
      categories: POWER_CLASSES[country],
    };
    // With meta=1 the answer ends here, before the file is read; updated_at is enough to tell
    // whether the text has changed.
    if (query.get('meta') === '1') return { json: { regulation: facts } };
    // The name is made from the edition's own fields, not from the request, so what stands in the
    // URL cannot lead to another file.
    const body = readFileSync(join(__dirname, 'rulesets', `${country}.${lang}.md`), 'utf8');
    return { json: { regulation: { ...facts, body } } };
  },
};
