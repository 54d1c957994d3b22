import { energyJ, fpsForMass, mpsFromFps } from '#/ballistics/physics';
import { conf } from '#/core/conf';
import { clamp } from '#/core/math';
import { followsReading, readingOf, SPEEDS_AND_MASSES, shotOf } from '#/equipment/registry/reading';
import type { ShotSetup } from '#/equipment/registry/repository';
import { fieldText, num } from '#/i18n/numbers';

const FIELDS = ['fps', 'bbMassG', 'hopPct', 'diameterMm', 'eMinJ', 'chronoFps', 'chronoMassG'] as const;
type Field = (typeof FIELDS)[number];

type Texts = Record<Field, string>;
/** NaN for what is no number. */
type Typed = Record<Field, number>;

export function setupTexts(setup: ShotSetup): Texts {
  const { fps = setup.chronoFps, bbMassG = setup.chronoMassG } = shotOf(setup);
  const diameterMm = setup.diameterMm ?? conf.tools.defaults.diameterMm;
  const shown: Partial<Typed> = { ...setup, fps, bbMassG, diameterMm };
  const text = (field: Field) => (Number.isFinite(shown[field]) ? fieldText(shown[field] as number) : '');
  return Object.fromEntries(FIELDS.map((field) => [field, text(field)])) as Texts;
}

export const readSetup = (texts: Texts) =>
  Object.fromEntries(FIELDS.map((field) => [field, num(texts[field])])) as Typed;

export const canSave = (typed: Typed): boolean => !SPEEDS_AND_MASSES.some((field) => typed[field] <= 0);

export const shotEnergyJ = ({ fps, bbMassG }: Typed): number =>
  fps > 0 && bbMassG > 0 ? energyJ(bbMassG, mpsFromFps(fps)) : Number.NaN;

/** The speed of the BB shot, worked out from the chronograph reading of another. */
export const derivedFps = ({ chronoFps, chronoMassG, bbMassG }: Typed): number =>
  Math.round(fpsForMass(chronoFps, chronoMassG, bbMassG));

/** A field that was cleared, or left as `shown` at first, keeps its stored value: the lab may have changed it since. */
export function withTyped(stored: ShotSetup, typed: Typed, shown: Typed, fpsFrom: ShotSetup['fpsFrom']): ShotSetup {
  const given = { ...typed, hopPct: clamp(typed.hopPct, 0, 100) };
  const changed = FIELDS.filter(
    (field) => Number.isFinite(given[field]) && (stored[field] == null || typed[field] !== shown[field]),
  );
  const next: ShotSetup = { ...stored, ...Object.fromEntries(changed.map((field) => [field, given[field]])), fpsFrom };
  // The range takes a reading only with its BB.
  if (next.chronoFps) next.chronoMassG = readingOf(next).chronoMassG;
  if (!changed.includes('fps') || !next.chronoFps || followsReading(next)) return next;
  // Else the lab would go on with the speed of an older reading, and the hub with one that the player saw but never chose.
  const isOverruled = stored.before && Math.abs(typed.chronoFps - (stored.chronoFps ?? 0)) < 0.01;
  return { ...next, chronoLock: false, ...(isOverruled && { chronoFps: undefined, chronoMassG: undefined }) };
}
