import { energyJ, mpsFromFps } from '#/ballistics/physics';
import { fmt } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import type { Marcadora, ShotSetup } from './repository';

export const replicaName = (lang: string, name: string): string => name.trim() || t(lang, 'equipment.unnamed');

/** "Brand · Primary" */
export const brandAndKind = (lang: string, brand: string | null, kind: Marcadora['kind']): string =>
  `${brand?.trim() || '—'} · ${t(lang, `equipment.kind_${kind}`)}`;

/** Null without a muzzle speed. */
export function setupSummary({ fps, chronoFps, bbMassG, chronoMassG, hopPct }: ShotSetup): string | null {
  const speed = fps ?? chronoFps;
  const mass = bbMassG ?? chronoMassG;
  if (speed == null) return null;
  const parts = [`${fmt(speed, 0)} fps`, mass == null ? '—' : `${fmt(mass)} g`];
  if (hopPct != null) parts.push(`hop ${fmt(hopPct, 0)}%`);
  if (mass != null) parts.push(`${fmt(energyJ(mass, mpsFromFps(speed)))} J`);
  return parts.join(' · ');
}
