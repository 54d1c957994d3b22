import { energyJ, mpsFromFps } from '#/ballistics/physics';
import { fmt } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { shotOf } from './reading';
import type { Marcadora, ShotSetup } from './repository';

export const replicaName = (lang: string, name: string): string => name.trim() || t(lang, 'equipment.unnamed');

/** "Brand · Primary" */
export const brandAndKind = (lang: string, brand: string | null, kind: Marcadora['kind']): string =>
  `${brand?.trim() || '—'} · ${t(lang, `equipment.kind_${kind}`)}`;

/** Null without a muzzle speed. */
export function setupSummary(setup: ShotSetup): string | null {
  const { fps: speed = setup.chronoFps, bbMassG: mass = setup.chronoMassG } = shotOf(setup);
  const { hopPct } = setup;
  if (speed == null) return null;
  const parts = [`${fmt(speed, 0)} fps`, mass == null ? '—' : `${fmt(mass)} g`];
  if (hopPct != null) parts.push(`hop ${fmt(hopPct, 0)}%`);
  if (mass != null) parts.push(`${fmt(energyJ(mass, mpsFromFps(speed)))} J`);
  return parts.join(' · ');
}
