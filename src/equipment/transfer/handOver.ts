import { ApiError } from '#/core/api';
import { type TextKey, t } from '#/i18n/t';

/** What the server gave as its reason, or the text for when it didn't answer. */
export function failureText(lang: string, failure: unknown, unreachable: TextKey): string {
  const refused = failure instanceof ApiError && failure.status >= 400 && failure.status < 500;
  return refused ? failure.message : t(lang, unreachable);
}
