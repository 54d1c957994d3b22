import { modelRecipe } from '../kit/glb';
import type { Recipe } from '../kit/recipe';
import { pistolView } from './pistolView';
import { rifleView } from './rifleView';
import { sniperView } from './sniperView';

export const recipes: Recipe[] = [
  modelRecipe('shooting-sim/models/shutter_fn502.glb', pistolView),
  modelRecipe('shooting-sim/models/m4.glb', rifleView),
  modelRecipe('shooting-sim/models/snipper.glb', sniperView),
];
