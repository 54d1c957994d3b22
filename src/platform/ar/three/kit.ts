/*
 * Gathers the three.js components and functions into the one object that fulfils the SceneKit
 * contract. Whatever shapes and surroundings export joins by spread, and would replace an earlier
 * entry of the same name.
 */
import { arFiles } from '#/platform/ar/arFiles';
import type { SceneKit } from '#/platform/ar/contract';
import { ArModel } from './ArModel';
import { ArNavigator } from './ArNavigator';
import { ArParticles } from './ArParticles';
import { ArPlaneSelector } from './ArPlaneSelector';
import { forget, keyOf } from './assets';
import { registerMaterials } from './materials';
import { registerAnimations } from './nodeAnimation';
import { ArNode, ArScene } from './nodes';
import * as shapes from './shapes';
import * as surroundings from './surroundings';

export const threeKit: SceneKit = {
  ArNavigator,
  ArScene,
  ArNode,
  ArModel,
  ArParticles,
  ArPlaneSelector,
  ...shapes,
  ...surroundings,
  registerMaterials,
  registerAnimations,
  forget,
  // Parses nothing. Without the catch, a failure would surface as an unhandled rejection.
  warm(sources) {
    for (const source of sources) arFiles.makeLocal(keyOf(source)).catch(() => {});
  },
};
