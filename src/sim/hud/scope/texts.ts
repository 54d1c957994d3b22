import type { SightSpec } from '#/equipment/registry/sightZeros';

const withPlus = (value: number) => `${value > 0 ? '+' : ''}${value}`;

/** A turret's setting in clicks, and as the angle that they make. */
export function clickTexts(clicks: number, { unit, clickValue }: Pick<SightSpec, 'unit' | 'clickValue'>) {
  const angle = Number((clicks * clickValue).toFixed(2));
  return { value: withPlus(clicks), sub: `${withPlus(angle)} ${unit === 'mrad' ? 'MRAD' : 'MOA'}` };
}

/** The arrow tells where the BB lands. */
export function elevationMissText(missCm: number): string {
  if (Math.abs(missCm) < 0.05) return '·';
  return `${missCm > 0 ? '↑' : '↓'}${Math.abs(missCm).toFixed(1)}`;
}
