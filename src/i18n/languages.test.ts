import { secureStorage } from '#/platform/storage/secureStorage';
import { locales } from '#/platform/system/locales';
import { langLabel, loadLang, loadUnits, matchDeviceLang, saveLang, saveUnits } from './languages';
import { type TextKey, t } from './t';

jest.mock('#/platform/system/locales', () => ({ locales: { preferred: jest.fn() } }));

test.each([
  ['en', 'common.retry', 'Retry'],
  ['xx', 'common.retry', 'Retry'],
  [undefined, 'common.retry', 'Retry'],
  ['constructor', 'common.retry', 'Retry'],
  ['en', 'retry', 'retry'],
  ['en', 'common.', 'common.'],
  ['en', '.retry', '.retry'],
  ['en', 'common.constructor', 'common.constructor'],
  ['en', 'constructor.name', 'constructor.name'],
  ['en', 'games.status_exploded', 'games.status_exploded'],
])('t(%j, %j) is %j', (lang, key, text) => {
  expect(t(lang, key as TextKey)).toBe(text);
});

test.each([
  [['zh-Hans-CN', 'fr-FR'], 'fr'],
  [['zh-Hant-TW'], 'zh-Hant'],
  [['zh-TW'], 'zh-Hant'],
  [['zh-HK'], 'zh-Hant'],
  [['zh-MO'], 'zh-Hant'],
  [['zh-Hans-HK'], 'zh-Hant'],
  [['zh-CN'], null],
  [['nb-NO'], 'no'],
  [['nn'], 'no'],
  [['pt-BR'], 'pt'],
  [['en-US', 'de-DE'], 'en'],
  [['ar-EG'], null],
  [[], null],
])('a device that prefers %j shows %j', (tags, lang) => {
  const preferred = tags.map((tag) => ({ languageTag: tag, languageCode: tag.split('-')[0], regionCode: null }));
  jest.spyOn(locales, 'preferred').mockReturnValue(preferred);
  expect(matchDeviceLang()).toBe(lang);
});

test('a device that cannot tell its languages gives no result', () => {
  jest.spyOn(locales, 'preferred').mockImplementation(() => {
    throw new Error('no locales');
  });
  expect(matchDeviceLang()).toBeUndefined();
});

test('the choice of language and units is kept, and anything else stored reads as none', async () => {
  await saveLang('zh-Hant');
  await saveUnits('imperial');
  expect([await loadLang(), await loadUnits()]).toEqual(['zh-Hant', 'imperial']);
  for (const stored of ['', 'ZH-HANT', 'pt-BR']) {
    await secureStorage.set('halvorex.locale.lang', stored);
    await secureStorage.set('halvorex.locale.units', stored);
    expect([await loadLang(), await loadUnits()]).toEqual([null, null]);
  }
});

test('a broken storage neither fails a save nor a load', async () => {
  jest.spyOn(secureStorage, 'get').mockRejectedValue(new Error('locked'));
  jest.spyOn(secureStorage, 'set').mockRejectedValue(new Error('locked'));
  await expect(saveLang('de')).resolves.toBeUndefined();
  await expect(loadLang()).resolves.toBeNull();
});

test('a language is labelled with its flag and its own name', () => {
  expect(langLabel('ja')).toBe('🇯🇵  日本語');
  expect(langLabel('xx')).toBe('xx');
});
