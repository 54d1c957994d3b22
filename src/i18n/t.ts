import { en } from './catalogs/en';
import type { Lang } from './languages';
import { TRANSLATIONS } from './translations';

type English = typeof en;

/** The texts of one language. A text it lacks shows in English. */
export type Catalog = { [Namespace in keyof English]?: { [Key in keyof English[Namespace]]?: string } };

/**
 * Every key there is, so that a misspelt one does not compile. That holds for a key made of a prefix and a value too, as
 * long as the value has a literal type; cast the key where it is any string: `` `equipment.part_${part}` as TextKey ``.
 */
export type TextKey = {
  [Namespace in keyof English]: `${Namespace}.${keyof English[Namespace] & string}`;
}[keyof English];

/** Keys that end in a value of the server, which may send one that we have no text for. */
export type ServerKey = `${'games.status_' | 'games.loadout_' | 'profile.role_' | 'profile.membership_'}${string}`;

type Texts = Record<string, Record<string, string>>;

const catalogs: Partial<Record<Lang, Catalog>> = { en };

export const hasCatalog = (lang: Lang): boolean => lang in catalogs;

/** Until this has ended, `t` answers in English for the language. */
export async function loadCatalog(lang: Lang): Promise<void> {
  if (lang !== 'en') catalogs[lang] ??= (await TRANSLATIONS[lang]()).default;
}

function find(lang: string, namespace: string, name: string): string | undefined {
  if (!Object.hasOwn(catalogs, lang)) return undefined;
  const texts = catalogs[lang as Lang] as Texts;
  return Object.hasOwn(texts, namespace) && Object.hasOwn(texts[namespace], name) ? texts[namespace][name] : undefined;
}

/** The text as it is stored: `fill` puts values into its placeholders. A key without a text comes back itself. */
export function t(lang: string | null | undefined, key: TextKey | ServerKey): string {
  const dot = key.indexOf('.');
  if (dot < 0) return key;
  const namespace = key.slice(0, dot);
  const name = key.slice(dot + 1);
  return find(lang ?? 'en', namespace, name) ?? find('en', namespace, name) ?? key;
}
