import { fill } from '#/i18n/fill';
import { type TextKey, t } from '#/i18n/t';
import type { CoachTip } from './solvers';

export function tipText(lang: string, { key, vars = {} }: CoachTip): string {
  const shown = (value: string) => (value.startsWith('tools.') ? t(lang, value as TextKey) : value);
  const values = Object.entries(vars).map(([name, value]) => [name, shown(value)]);
  return fill(t(lang, key as TextKey), Object.fromEntries(values));
}
