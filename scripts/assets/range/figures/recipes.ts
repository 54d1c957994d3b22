/*
 * Lists what is built for the figures: a model file for each of FIGURES, and a JSON manifest
 * written when its build runs.
 */
import { modelRecipe } from '../kit/glb';
import type { Recipe } from '../kit/recipe';
import { FIGURES, figureModel } from './cast';
import { manifest } from './manifest';

export const recipes: Recipe[] = [
  ...FIGURES.map((figure) => modelRecipe(figure.file, () => figureModel(figure))),
  {
    file: 'registry/manifest.json',
    build: async () => ({ bytes: Buffer.from(`${JSON.stringify(manifest(), null, 2)}\n`) }),
  },
];
