import { secureStorage } from '#/platform/storage/secureStorage';
import { locales } from '#/platform/system/locales';

/** Every list of languages on screen follows this order. */
export const LANGS = [
  'en',
  'es',
  'de',
  'ja',
  'fr',
  'it',
  'pl',
  'pt',
  'zh-Hant',
  'cs',
  'sv',
  'fi',
  'da',
  'no',
  'ko',
  'ru',
] as const;

export type Lang = (typeof LANGS)[number];
export type Units = 'metric' | 'imperial';

export const LANG_META: Record<Lang, { name: string; flag: string }> = {
  en: { name: 'English', flag: '🇬🇧' },
  es: { name: 'Español', flag: '🇪🇸' },
  de: { name: 'Deutsch', flag: '🇩🇪' },
  ja: { name: '日本語', flag: '🇯🇵' },
  fr: { name: 'Français', flag: '🇫🇷' },
  it: { name: 'Italiano', flag: '🇮🇹' },
  pl: { name: 'Polski', flag: '🇵🇱' },
  pt: { name: 'Português', flag: '🇵🇹' },
  'zh-Hant': { name: '繁體中文', flag: '🇹🇼' },
  cs: { name: 'Čeština', flag: '🇨🇿' },
  sv: { name: 'Svenska', flag: '🇸🇪' },
  fi: { name: 'Suomi', flag: '🇫🇮' },
  da: { name: 'Dansk', flag: '🇩🇰' },
  no: { name: 'Norsk', flag: '🇳🇴' },
  ko: { name: '한국어', flag: '🇰🇷' },
  ru: { name: 'Русский', flag: '🇷🇺' },
};

const LANG_KEY = 'halvorex.locale.lang';
const UNITS_KEY = 'halvorex.locale.units';

const isLang = (code: string | null): code is Lang => (LANGS as readonly (string | null)[]).includes(code);

export function langLabel(code: string): string {
  if (!isLang(code)) return code;
  const { flag, name } = LANG_META[code];
  return `${flag}  ${name}`;
}

export function toSupported(languageCode?: string | null, languageTag?: string | null): Lang | null {
  const code = (languageCode ?? '').toLowerCase();
  const tag = (languageTag ?? '').toLowerCase();
  if (code === 'zh') {
    // Readers of simplified Chinese are better served by their next language than by traditional characters.
    return /-hant(?![a-z0-9])|(^|-)(tw|hk|mo)(-|$)/.test(tag) ? 'zh-Hant' : null;
  }
  if (code === 'nb' || code === 'nn') return 'no';
  return isLang(code) ? code : null;
}

/** Null when the device prefers none of our languages, undefined when it cannot say what it prefers. */
export function matchDeviceLang(): Lang | null | undefined {
  try {
    for (const { languageCode, languageTag } of locales.preferred()) {
      const lang = toSupported(languageCode, languageTag);
      if (lang) return lang;
    }
    return null;
  } catch {
    return undefined;
  }
}

const read = (key: string) => secureStorage.get(key).catch(() => null);

// A choice that cannot be stored still holds until the app is closed.
const write = (key: string, value: string) => secureStorage.set(key, value).catch(() => {});

export async function loadLang(): Promise<Lang | null> {
  const stored = await read(LANG_KEY);
  return isLang(stored) ? stored : null;
}

export const saveLang = (lang: Lang): Promise<void> => write(LANG_KEY, lang);

export async function loadUnits(): Promise<Units | null> {
  const stored = await read(UNITS_KEY);
  return stored === 'metric' || stored === 'imperial' ? stored : null;
}

export const saveUnits = (units: Units): Promise<void> => write(UNITS_KEY, units);
