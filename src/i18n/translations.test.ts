import { en } from './catalogs/en';
import { LANGS } from './languages';
import { TRANSLATIONS } from './translations';

type Texts = Map<string, string>;

const flat = (catalog: Record<string, Record<string, string>>): Texts =>
  new Map(
    Object.entries(catalog).flatMap(([namespace, texts]) =>
      Object.entries(texts).map(([name, text]) => [`${namespace}.${name}`, text] as const),
    ),
  );

const english = flat(en);
const PACK_LIST = /^sim\.(chal_cat_scenarios$|scen_)/;

const found = (text: string, pattern: RegExp) => text.match(pattern) ?? [];

/** What a text shares with the English one. */
const SHAPES: [string, (text: string) => unknown][] = [
  ['placeholders', (text) => [...found(text, /\{\w+\}|:(email|sec|min)(?![a-z])/g)].sort()],
  ['paragraphs', (text) => found(text, /\n+/g)],
  ['bold spans', (text) => [found(text, /\*\*[^*\n]+\*\*/g).length, found(text, /\*/g).length]],
  ['signs of warning and success', (text) => [...found(text, /[✓✕⚠★🔴]/gu)].sort()],
  ['stray blanks', (text) => [text === '', found(text, /^\s|\s$|[^\S\n]{2}| \n|\n |\t/g)]],
  ['three dots for an ellipsis', (text) => text.includes('...')],
];

describe.each(LANGS.filter((lang) => lang !== 'en'))('in %s', (lang) => {
  let texts: Texts;
  beforeAll(async () => {
    texts = flat((await TRANSLATIONS[lang]()).default);
  });

  test('every text is there, but for those of the pack list', () => {
    const keys = [...english.keys()].filter((key) => lang === 'es' || !PACK_LIST.test(key));
    expect([...texts.keys()].sort()).toEqual(keys.sort());
  });

  test.each(SHAPES)('the %s are as in English', (_, shapeOf) => {
    const differs = ([key, text]: [string, string]) =>
      JSON.stringify(shapeOf(text)) !== JSON.stringify(shapeOf(english.get(key) ?? ''));
    expect([...texts].filter(differs)).toEqual([]);
  });

  test('only the listed texts are the English ones', () => {
    const same = [...texts].filter(([key, text]) => text === english.get(key)).map(([key]) => key);
    expect(same.sort()).toEqual([...require(`./testing/asInEnglish/${lang}`).default].sort());
  });
});
