/** What a shot can hit, in metres across and up from a target's foot or, for the balloon, from its centre. */
import { type HitZone, TARGET_SPECS } from '#/sim/engine/targets/kinds';

export type Spot = [across: number, up: number];

export interface Zone {
  centre: Spot;
  radii: Spot;
}

const zoneOf = ({ cx, cy, rx, ry }: HitZone): Zone => ({ centre: [cx, cy], radii: [rx, ry] });

const { outline = [], zones = [] } = TARGET_SPECS.range;

export const PLATE_OUTLINE: Spot[] = [...outline];
export const [CHEST, HEAD] = zones.map(zoneOf);
/** Hit marks are drawn at this depth. */
export const PLATE_FACE_Z = 0.04;
export const PLATE_SCALE = 0.3;

export const [BALLOON] = (TARGET_SPECS.balloon.zones ?? []).map(zoneOf);
/** The range lowers the model by this much, and turns it by a quarter. */
export const BALLOON_CENTRE_Y = 0.84;
export const BALLOON_SCALE = 0.019;

export function zoneOutline({ centre, radii }: Zone, share = 1, sides = 40): Spot[] {
  return Array.from({ length: sides }, (_, i) => {
    const angle = (i / sides) * 2 * Math.PI;
    return [centre[0] + radii[0] * share * Math.cos(angle), centre[1] + radii[1] * share * Math.sin(angle)];
  });
}
