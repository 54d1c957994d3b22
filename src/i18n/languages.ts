import { asOneOf, stored } from '#/core/stored';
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

const isLang = (code: string): code is Lang => (LANGS as readonly string[]).includes(code);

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

// A choice that cannot be stored still holds until the app is closed.
const storedLang = stored('halvorex.locale.lang', asOneOf(LANGS, null));
const storedUnits = stored('halvorex.locale.units', asOneOf(['metric', 'imperial'], null));

export const loadLang = storedLang.read;
export const saveLang = (lang: Lang) => storedLang.write(lang);

export const loadUnits = storedUnits.read;
export const saveUnits = (units: Units) => storedUnits.write(units);
