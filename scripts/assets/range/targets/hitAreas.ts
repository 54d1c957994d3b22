/** What a shot can hit, in metres across and up from a target's foot or, for the balloon, from its centre. */

export type Spot = [across: number, up: number];

export interface Zone {
  centre: Spot;
  radii: Spot;
}

// biome-ignore format: one part of the body to a line
export const PLATE_OUTLINE: Spot[] = [
  [-0.196, 0.626], [0.18, 0.626], [0.172, 0.658], [0.236, 0.682], [0.204, 0.95], [0.216, 1.19],
  [0.38, 0.822], [0.36, 0.778], [0.376, 0.662], [0.388, 0.746], [0.436, 0.694], [0.424, 0.63], [0.456, 0.634],
  [0.468, 0.694], [0.412, 0.866], [0.392, 1.054], [0.272, 1.39], [0.076, 1.558],
  [0.116, 1.73], [0.1, 1.838], [0.068, 1.882], [-0.024, 1.902], [-0.108, 1.846], [-0.128, 1.726], [-0.104, 1.666],
  [-0.144, 1.59], [-0.208, 1.598], [-0.368, 1.402], [-0.344, 1.302], [-0.236, 1.27],
  [-0.216, 0.858], [-0.248, 0.682], [-0.184, 0.658], [-0.196, 0.63],
];

export const CHEST: Zone = { centre: [-0.012, 1.159], radii: [0.192, 0.192] };
export const HEAD: Zone = { centre: [-0.017, 1.765], radii: [0.087, 0.087] };
/** Hit marks are drawn at this depth. */
export const PLATE_FACE_Z = 0.04;
export const PLATE_SCALE = 0.3;

export const BALLOON: Zone = { centre: [0, 0], radii: [0.32, 0.38] };
/** The range lowers the model by this much, and turns it by a quarter. */
export const BALLOON_CENTRE_Y = 0.84;
export const BALLOON_SCALE = 0.019;

export function zoneOutline({ centre, radii }: Zone, share = 1, sides = 40): Spot[] {
  return Array.from({ length: sides }, (_, i) => {
    const angle = (i / sides) * 2 * Math.PI;
    return [centre[0] + radii[0] * share * Math.cos(angle), centre[1] + radii[1] * share * Math.sin(angle)];
  });
}
