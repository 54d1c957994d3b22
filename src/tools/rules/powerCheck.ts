import { effectiveRange, energyJ, mpsFromFps } from '#/ballistics/physics';
import { classifyRauIn, RAU_CATEGORIES, type RauCategory } from '#/ballistics/rau';
import { fmtDisp } from '#/ballistics/units';
import type { Units } from '#/i18n/languages';
import { type TextKey, t } from '#/i18n/t';

export interface PowerCheck {
  energyJ: number;
  /** In metres. */
  range: [number, number];
  /** Null above every limit, and where no categories are in force. */
  category: RauCategory | null;
}

/** Null where there is no shot. */
export function checkPower(massG: number, fps: number, categories: readonly RauCategory[] | null): PowerCheck | null {
  const mps = mpsFromFps(fps);
  const energy = energyJ(massG, mps);
  if (!(mps > 0 && energy > 0 && energy < Number.POSITIVE_INFINITY)) return null;
  return {
    energyJ: energy,
    range: effectiveRange(massG, mps),
    category: categories && classifyRauIn(categories, massG, mps),
  };
}

/** The minimum engagement distance, followed by the one on full auto where that differs. */
export const medText = ({ medM, medAutoM }: RauCategory, units: Units): string =>
  [medM, medAutoM].flatMap((metres) => (metres == null ? [] : [fmtDisp('dist', metres, units)])).join('/');

/** A country may have categories that we have no words for; then its own stand. */
export function categoryTexts(lang: string, { key, color, fireMode }: RauCategory) {
  const text = (name: string, own: string) => {
    const textKey = `tools.rau_${name}`;
    const found = t(lang, textKey as TextKey);
    return found === textKey ? own : found;
  };
  return {
    code: key.toUpperCase(),
    color: text(`color_${color}`, color.toUpperCase()),
    role: text(`role_${key}`, ''),
    fireMode: text(`mode_${fireMode}`, fireMode.toUpperCase()),
  };
}

const topLimit = (categories: readonly RauCategory[]) => String(Math.max(...categories.map(({ fps020 }) => fps020)));

/** The text names the highest limit of the built-in categories; the ones in force may end elsewhere. */
export const overLimitText = (lang: string, categories: readonly RauCategory[]): string =>
  t(lang, 'tools.rau_over_msg').replace(topLimit(RAU_CATEGORIES), topLimit(categories));
