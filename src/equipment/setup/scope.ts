import type { ShotSetup } from '#/equipment/registry/repository';
import { emptySightSpec, type SightSpec } from '#/equipment/registry/sightZeros';
import { num } from '#/i18n/numbers';

type Scope = Omit<SightSpec, 'zeros'>;

const DEFAULT_HEIGHT_CM = 3;
export const DEFAULT_CLICK: Record<SightSpec['unit'], string> = { moa: '0.25', mrad: '0.1' };

export const scopeTexts = (sight: SightSpec | null, setup: ShotSetup) => ({
  height: String(sight?.heightCm ?? setup.sightCm ?? DEFAULT_HEIGHT_CM),
  unit: sight?.unit ?? 'mrad',
  click: String(sight?.clickValue ?? DEFAULT_CLICK[sight?.unit ?? 'mrad']),
});

/** NaN for what is no number. */
export const readScope = ({ height, unit, click }: ReturnType<typeof scopeTexts>): Scope => ({
  heightCm: num(height),
  unit,
  clickValue: num(click),
});

/** The clicks of the zeros count in the stored scale. */
export const changesScale = (sight: SightSpec | null, { unit, clickValue }: Scope): boolean =>
  sight !== null && (sight.unit !== unit || sight.clickValue !== clickValue);

export const withScope = (sight: SightSpec | null, scope: Scope): SightSpec =>
  sight && !changesScale(sight, scope)
    ? { ...sight, ...scope }
    : emptySightSpec(scope.heightCm, scope.unit, scope.clickValue);
