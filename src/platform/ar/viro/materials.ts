/*
 * Registers the app's materials with Viro by name and gives shapes the props that refer to them.
 * Registration also notes which names are grounds, and `madeOf` looks them up when a shape
 * renders. So registration has to come first: an unknown name gets the ordinary drawing order, 0,
 * instead of -1.
 */
import { ViroMaterials } from '@reactvision/react-viro';
import type { Material } from '#/platform/ar/contract';

const BLEND_MODES = { alpha: 'Alpha', add: 'Add' } as const;

const grounds = new Set<string>();

export function registerMaterials(materials: Record<string, Material>): void {
  for (const [name, material] of Object.entries(materials)) {
    const { color, lit, blend = 'alpha', doubleSided, writesDepth = true, ground } = material;
    if (ground) grounds.add(name);
    ViroMaterials.createMaterials({
      [name]: {
        diffuseColor: color,
        lightingModel: lit ? 'Lambert' : 'Constant',
        blendMode: BLEND_MODES[blend],
        cullMode: doubleSided ? 'None' : 'Back',
        writesToDepthBuffer: writesDepth,
      },
    });
  }
}

/** In Viro the order of drawing belongs to the shape, not to its material. */
export const madeOf = (material: string) => ({ materials: [material], renderingOrder: grounds.has(material) ? -1 : 0 });
