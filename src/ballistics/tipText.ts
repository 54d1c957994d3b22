import { type TextKey, t } from '#/i18n/t';
import type { CoachTip } from './solvers';

export function tipText(lang: string, { key, vars = {} }: CoachTip): string {
  let text = t(lang, key as TextKey);
  for (const [name, value] of Object.entries(vars)) {
    const shown = value.startsWith('tools.') ? t(lang, value as TextKey) : value;
    text = text.replace(`{${name}}`, () => shown);
  }
  return text;
}
