import { DefaultTheme, type Theme as NavTheme } from '@react-navigation/native';
import { StyleSheet } from 'react-native';
import { asOneOf, stored } from '#/core/stored';
import { locales } from '#/platform/system/locales';

export interface Palette {
  bg: string;
  panel: string;
  panel2: string;
  border: string;
  borderSoft: string;
  fg: string;
  ink: string;
  dim: string;
  faint: string;
  green: string;
  greenMuted: string;
  amber: string;
  danger: string;
  dangerInk: string;
  bravo: string;
  ink1404: string;
  onGreen: string;
  onFill: string;
}

export const darkColors: Palette = {
  bg: '#000000',
  panel: '#0a130c',
  panel2: '#070f09',
  border: '#3c5238',
  borderSoft: '#1f3a28',
  fg: '#e8f4ec',
  ink: '#8ef0b0',
  dim: '#6b8a5e',
  faint: '#2f7a4a',
  green: '#57f08a',
  greenMuted: '#2f9e57',
  amber: '#d9a441',
  danger: '#c63a2e',
  dangerInk: '#ff7a6a',
  bravo: '#3a9ad0',
  ink1404: '#1a1404',
  onGreen: '#04150b',
  onFill: '#f2f9f4',
};

export const lightColors: Palette = {
  bg: '#e7ece1',
  panel: '#f3f6ec',
  panel2: '#dbe2d0',
  border: '#9aae8b',
  borderSoft: '#c4cfb6',
  fg: '#16231a',
  ink: '#1c6b39',
  dim: '#56664c',
  faint: '#849778',
  green: '#1f8c4a',
  greenMuted: '#2f9e57',
  amber: '#9c6a0e',
  danger: '#b3261e',
  dangerInk: '#8f1d17',
  bravo: '#1f6f9e',
  ink1404: '#1a1404',
  onGreen: '#04150b',
  onFill: '#f2f9f4',
};

type FontRole = 'display' | 'displaySemi' | 'body' | 'mono' | 'stencil';

/** No role is bound to a typeface: text in every role uses the platform's default font. */
export const font: Record<FontRole, string | undefined> = {
  display: undefined,
  displaySemi: undefined,
  body: undefined,
  mono: undefined,
  stencil: undefined,
};

export const radius = { xs: 5, sm: 9, md: 12, lg: 16, pill: 999 };

export const space = (n: number) => 4 * n;

export interface ThemeTokens {
  color: Palette;
  font: typeof font;
  radius: typeof radius;
  space: typeof space;
}

export type ThemeMode = 'light' | 'dark' | 'system';
export type ColorScheme = 'light' | 'dark';

let mode: ThemeMode = 'system';

export const getThemeMode = () => mode;

export function activeScheme(of: ThemeMode = mode): ColorScheme {
  if (of !== 'system') return of;
  return locales.colorScheme() === 'dark' ? 'dark' : 'light';
}

const buildTokens = (): ThemeTokens => ({
  color: activeScheme() === 'dark' ? darkColors : lightColors,
  font,
  radius,
  space,
});

const buildNavTheme = (): NavTheme => ({
  dark: activeScheme() === 'dark',
  colors: {
    primary: tokens.color.green,
    background: tokens.color.bg,
    card: tokens.color.bg,
    text: tokens.color.fg,
    border: tokens.color.borderSoft,
    notification: tokens.color.amber,
  },
  fonts: DefaultTheme.fonts,
});

/** Read these two at each use: a change of theme puts new records in their place. */
export let tokens = buildTokens();
export let navTheme = buildNavTheme();

const rebuilders: (() => void)[] = [];

export function registerThemeRebuilder(rebuild: () => void) {
  rebuilders.push(rebuild);
}

export function applyThemeMode(next: ThemeMode) {
  mode = next;
  tokens = buildTokens();
  navTheme = buildNavTheme();
  for (const rebuild of rebuilders) rebuild();
}

/** A style sheet that is refilled in place on a change of theme. Call it only while a module loads. */
export function themed<Styles extends StyleSheet.NamedStyles<Styles>>(
  // biome-ignore lint/suspicious/noExplicitAny: as in StyleSheet.create, so that the literals get checked and kept narrow
  factory: () => Styles & StyleSheet.NamedStyles<any>,
): Styles {
  const sheet = {} as Styles;
  const rebuild = () => {
    const fresh = StyleSheet.create(factory());
    for (const key of Object.keys(sheet)) delete sheet[key as keyof Styles];
    Object.assign(sheet, fresh);
  };
  rebuild();
  registerThemeRebuilder(rebuild);
  return sheet;
}

/** A #rgb or #rrggbb colour with an opacity. */
export function alpha(color: string, opacity: number): string {
  const short = color.replace('#', '');
  const hex = short.length === 3 ? short.replace(/./g, '$&$&') : short;
  const [red, green, blue] = [0, 2, 4].map((at) => Number.parseInt(hex.slice(at, at + 2), 16));
  return `rgba(${red},${green},${blue},${opacity})`;
}

const storedMode = stored('halvorex.theme.mode', asOneOf(['light', 'dark', 'system'], 'system'));

export const loadThemeMode = storedMode.read;

/** A mode that can't be stored stays in force until the app closes. */
export const saveThemeMode = (next: ThemeMode) => storedMode.write(next);
