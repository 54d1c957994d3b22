import { secureStorage } from '#/platform/storage/secureStorage';
import { locales } from '#/platform/system/locales';
import {
  activeScheme,
  alpha,
  applyThemeMode,
  darkColors,
  lightColors,
  loadThemeMode,
  navTheme,
  saveThemeMode,
  themed,
  tokens,
} from './theme';

afterEach(() => jest.restoreAllMocks());

test('a change of mode refills the style sheets in place and leaves the old tokens alone', () => {
  applyThemeMode('light');
  const sheet = themed<{ box: object; onlyLight?: object }>(() => ({
    box: { backgroundColor: tokens.color.bg },
    ...(tokens.color === lightColors && { onlyLight: {} }),
  }));
  const before = tokens;
  expect(sheet).toEqual({ box: { backgroundColor: lightColors.bg }, onlyLight: {} });

  applyThemeMode('dark');
  expect(sheet).toEqual({ box: { backgroundColor: darkColors.bg } });
  expect(before.color).toBe(lightColors);
  expect(tokens.color).toBe(darkColors);
  expect(navTheme).toMatchObject({ dark: true, colors: { primary: darkColors.green, card: darkColors.bg } });
});

test.each([
  ['dark', 'dark'],
  ['light', 'light'],
  [null, 'light'],
] as const)('the mode "system" on a device that reports %p is %s', (reported, scheme) => {
  jest.spyOn(locales, 'colorScheme').mockReturnValue(reported);
  expect(activeScheme('system')).toBe(scheme);
});

test.each([
  ['dark', 'dark'],
  ['Dark', 'system'],
  ['', 'system'],
])('a stored mode %j reads as %s', async (stored, mode) => {
  await secureStorage.set('halvorex.theme.mode', stored);
  expect(await loadThemeMode()).toBe(mode);
});

test('a storage that fails costs nothing but the memory of the mode', async () => {
  jest.spyOn(secureStorage, 'get').mockRejectedValue(new Error('locked'));
  jest.spyOn(secureStorage, 'set').mockRejectedValue(new Error('locked'));
  await saveThemeMode('dark');
  expect(await loadThemeMode()).toBe('system');
});

test.each([
  ['#57f08a', 0.25, 'rgba(87,240,138,0.25)'],
  ['#abc', 0.5, 'rgba(170,187,204,0.5)'],
  ['#000000', 0.72, 'rgba(0,0,0,0.72)'],
])('alpha turns %s at %p into %s', (color, opacity, text) => {
  expect(alpha(color, opacity)).toBe(text);
});
