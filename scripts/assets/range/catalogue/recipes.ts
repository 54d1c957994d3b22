/** No part of the app: the local server offers these to the model viewer. */
import { modelRecipe } from '../kit/glb';
import type { Recipe } from '../kit/recipe';
import { flyingEye } from './flyingEye';
import { wormhole } from './wormhole';

export const recipes: Recipe[] = [
  modelRecipe('server/wormhole_concept.glb', wormhole),
  modelRecipe('server/flying_eye.glb', flyingEye),
];
