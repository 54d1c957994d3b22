import * as v from 'valibot';
import { countryCodeFromProfile, isCountryCode } from '#/account/countries';
import { regulationRau } from '#/account/serverConfig';
import { isRauTable, type RauCategory } from '#/ballistics/rau';
import { ApiError, api } from '#/core/api';
import { log } from '#/core/diagnostics/log';
import { runExclusive } from '#/core/exclusive';
import { trustedRecord } from '#/core/schema';
import { createStore } from '#/core/store';
import { asJson, storedStrictly } from '#/core/stored';
import { documents } from '#/platform/storage/files';

/** A country's ruleset. What else the server says of it stays with it. */
export interface RegulationDoc {
  title: string;
  org?: string | null;
  version_label?: string | null;
  /** Changes with every edition. */
  updated_at: string;
  /** Markdown. */
  body: string;
  categories?: RauCategory[] | null;
}

/** Of a book's length. A text is drawn all at once, so a longer one would freeze its screen at every visit. */
const MOST_CHARACTERS = 300_000;

const textUpTo = (characters: number) => v.pipe(v.string(), v.maxLength(characters));

const DocSchema = v.object({
  title: textUpTo(1000),
  org: v.nullish(textUpTo(1000)),
  version_label: v.nullish(textUpTo(1000)),
  updated_at: v.nullish(v.string()),
  body: textUpTo(MOST_CHARACTERS),
  categories: v.nullish(v.custom(isRauTable)),
});

function checked(doc: unknown): RegulationDoc {
  if (!v.is(DocSchema, doc)) throw new Error('The ruleset is not of a known form');
  return doc as RegulationDoc;
}

export interface RegulationState {
  /** The device's own copy has been looked for. */
  loaded: boolean;
  country: string | null;
  doc: RegulationDoc | null;
}

type Entry = Omit<RegulationDoc, 'body'>;

const INDEX_KEY = 'halvorex.regulation.index';
const index = storedStrictly(INDEX_KEY, asJson(trustedRecord<Record<string, Entry | undefined>>(), {}));

const bodyFile = (country: string) => `regulation-${country}.md`;

/** The code becomes part of an address and of a file name, so nothing but two letters gets through. */
function countryOf(code: string | null | undefined): string | null {
  const country = code?.trim().toUpperCase();
  return isCountryCode(country) ? country : null;
}

const writeIndex = (country: string, entry?: Entry) => index.update((entries) => ({ ...entries, [country]: entry }));

/** What lies on the device. */
export async function cachedRegulation(code: string | null | undefined): Promise<RegulationDoc | null> {
  const country = countryOf(code);
  if (!country) return null;
  return runExclusive(INDEX_KEY, async () => {
    try {
      const entry = (await index.read())[country];
      if (!entry || !(await documents.exists(bodyFile(country)))) return null;
      return checked({ ...entry, body: await documents.readText(bodyFile(country)) });
    } catch (error) {
      log.warn('regulation.cache.read', error);
      return null;
    }
  });
}

export const hasCachedRegulation = async (code: string | null | undefined) => (await cachedRegulation(code)) !== null;

let requests = 0;
const storedRequest: Record<string, number | undefined> = {};

/** Text and index change together: the title of one edition must not stand above the text of another. */
const keep = (country: string, { body, ...entry }: RegulationDoc, request: number) =>
  runExclusive(INDEX_KEY, async () => {
    if (request < (storedRequest[country] ?? 0)) return;
    await documents.writeText(bodyFile(country), body);
    storedRequest[country] = request;
    await writeIndex(country, entry).catch((error) => log.warn('regulation.index.write', error));
  });

/** Asks the server, which sends the whole document only when it has changed. Null without an answer or a ruleset. */
export async function refreshRegulation(code: string | null | undefined, lang: string): Promise<RegulationDoc | null> {
  const country = countryOf(code);
  if (!country) return null;
  requests += 1;
  const request = requests;
  const ask = async (query: string) => {
    const path = `/regulations/${country}?${query}lang=${encodeURIComponent(lang)}`;
    return (await api.get<{ regulation: RegulationDoc }>(path)).regulation;
  };
  try {
    const cached = await cachedRegulation(country);
    const { updated_at } = await ask('meta=1&');
    if (cached?.updated_at && cached.updated_at === updated_at) return cached;
    const doc = checked(await ask(''));
    await keep(country, doc, request);
    return doc;
  } catch (error) {
    if (error instanceof ApiError && error.status === 404) await forgetRegulation(country);
    else log.warn('regulation.refresh', error);
    return null;
  }
}

export async function forgetRegulation(code: string): Promise<void> {
  const country = countryOf(code);
  if (!country) return;
  await runExclusive(INDEX_KEY, async () => {
    await writeIndex(country);
    await documents.remove(bodyFile(country));
  }).catch((error) => log.warn('regulation.forget', error));
}

const regulation = createStore<RegulationState>({ loaded: false, country: null, doc: null });

export const useRegulation = regulation.use;

export const hasRegulationDoc = () => regulation.get().doc !== null;

let resolutions = 0;

/** Puts the ruleset of a player's country in force: first the device's copy, then what the server has. */
export async function resolveRegulation(countryName: string | null | undefined, lang: string): Promise<void> {
  resolutions += 1;
  const resolution = resolutions;
  const country = countryCodeFromProfile(countryName);
  const show = (doc: RegulationDoc | null) => {
    if (resolution === resolutions) regulation.set({ loaded: true, country, doc });
  };
  if (country !== regulation.get().country) regulation.set({ loaded: false, country, doc: null });
  show(await cachedRegulation(country));
  show((await refreshRegulation(country, lang)) ?? (await cachedRegulation(country)));
}

/** The power categories in force, or null where no rules are known. */
export function regulationCategories(): readonly RauCategory[] | null {
  const { country, doc } = regulation.get();
  if (doc?.categories?.length) return doc.categories;
  return country === 'AR' ? regulationRau() : null;
}
