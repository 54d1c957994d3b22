/*
 * Lists the models to build from the weapons: the three first-person views with their arms and
 * clips, and three rentals made from the bare parts. A rental needs nothing to move, so its parts
 * are flattened into one mesh and the occlusion is baked over the whole.
 */
import { modelRecipe } from '../kit/glb';
import type { Mesh } from '../kit/mesh';
import { bakeOcclusion } from '../kit/occlusion';
import type { Recipe } from '../kit/recipe';
import { pistolParts } from './pistol';
import { pistolView } from './pistolView';
import { rifleParts } from './rifle';
import { rifleView } from './rifleView';
import { sniperParts } from './sniper';
import { sniperView } from './sniperView';

/** A weapon without hands, as the sample server offers it for rent. */
const rental = (name: string, parts: () => Record<string, Mesh>) =>
  modelRecipe(`rentals/${name}.glb`, () => ({
    mesh: bakeOcclusion(Object.values(parts()).flat(), 0.05),
    roughness: 0.55,
  }));

/**
 * The file names under `models` must match the keys of `PLACEMENTS`, from which the sheets build
 * their paths.
 */
export const recipes: Recipe[] = [
  modelRecipe('shooting-sim/models/shutter_fn502.glb', pistolView),
  modelRecipe('shooting-sim/models/m4.glb', rifleView),
  modelRecipe('shooting-sim/models/snipper.glb', sniperView),
  rental('carbine', () => rifleParts(true)),
  rental('rifle', sniperParts),
  rental('pistol', () => pistolParts(true)),
];
