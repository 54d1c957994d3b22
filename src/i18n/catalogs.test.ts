import { en } from './catalogs/en';

const texts = Object.entries(en).flatMap(([namespace, entries]) =>
  Object.entries(entries).map(([key, text]) => ({ key: `${namespace}.${key}`, text })),
);

const GUIDE_BODY = /^tools\.chrono_help_s\d_body$/;

test.each([
  ['is empty', (text: string) => text === ''],
  ['begins or ends with a blank', (text: string) => text !== text.trim()],
  ['holds a double blank', (text: string, key: string) => text.includes('  ') && key !== 'tools.chrono_m_optical'],
  ['holds three dots for an ellipsis', (text: string) => text.includes('...')],
  [
    'breaks a line or marks bold outside the guide',
    (text: string, key: string) => /\n|\*/.test(text) && !GUIDE_BODY.test(key),
  ],
])('no text %s', (_, breaksRule) => {
  expect(texts.filter(({ key, text }) => breaksRule(text, key))).toEqual([]);
});

test('the guide has its paragraphs and bold spans', () => {
  const bodies = texts.filter(({ key }) => GUIDE_BODY.test(key)).map(({ text }) => text.split('\n\n'));
  const boldSpans = bodies.map((paragraphs) => paragraphs.map((part) => part.match(/\*\*[^*]+\*\*/g)?.length ?? 0));
  expect(boldSpans).toEqual([
    [0, 2, 1],
    [1, 1],
    [1, 1],
    [1, 2, 2],
    [1, 0],
  ]);
  for (const paragraph of bodies.flat()) expect(paragraph.replace(/\*\*[^*]+\*\*/g, '')).not.toMatch(/[\n*]/);
});

// Common words inside other words ("goggles", "indoors") would bury the signal that a player searches in a hurry.
test.each([
  ['door', ['breacher', 'door', 'enter']],
  ['go', ['around', 'enter', 'go']],
  ['dog', ['dog']],
])('searching the hand signals for "%s" finds only %j', (query, expected) => {
  const found = Object.entries(en.signals).flatMap(([key, text]) => {
    const signal = /^sig_(\w+)_(title|desc)$/.exec(key);
    return signal && text.toLowerCase().includes(query) ? [signal[1]] : [];
  });
  expect([...new Set(found)]).toEqual(expected);
});
