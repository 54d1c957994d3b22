import { EXTRA_WORDS } from '#/i18n/extraWords';
import { loadLang, matchDeviceLang } from '#/i18n/languages';
import type { OtherTabNotice } from '#/platform/storage/contract';

/** No session runs in a second tab, so it looks the language up itself. */
export async function otherTabNotice(): Promise<OtherTabNotice> {
  const lang = (await loadLang()) ?? matchDeviceLang() ?? 'en';
  return { lang, text: EXTRA_WORDS[lang].otherTab, takeOver: EXTRA_WORDS[lang].useHere };
}
