/** In UTF-16 code units. */
export const ALIAS_MAX = 24;
export const ALIAS_MIN = 2;

/** Without the half that a cut may leave of a character: other clients refuse an event that holds one. */
export const wholeCharacters = (text: string): string =>
  text.replace(/[\ud800-\udbff][\udc00-\udfff]|[\ud800-\udfff]/g, (found) => (found.length === 2 ? found : ''));

export function sanitizeAlias(text: string): string {
  const cleaned = text
    .normalize('NFC')
    .replace(/[^\p{L}\p{N} _.-]/gu, '')
    .replace(/ +/g, ' ')
    .trim();
  return wholeCharacters(cleaned.slice(0, ALIAS_MAX));
}

export const isValidAlias = (alias: string): boolean => alias.length >= ALIAS_MIN;
