/*
 * Pairs the output path of each target's model with the function that builds it.
 */
import { modelRecipe } from '../kit/glb';
import type { Recipe } from '../kit/recipe';
import { balloon } from './balloon';
import { plate } from './plate';

export const recipes: Recipe[] = [
  modelRecipe('shooting-sim/models/range_target.glb', plate),
  modelRecipe('shooting-sim/models/balloon_target.glb', balloon),
];
