import type { SceneKit } from '#/platform/ar/contract';
import { ArNavigator } from './ArNavigator';
import { ArParticles } from './ArParticles';
import { registerAnimations } from './animations';
import { registerMaterials } from './materials';
import { ArModel, ArNode } from './nodes';
import { ArPlaneSelector, ArScene, ArSky } from './scene';
import * as shapes from './shapes';

export const viroKit: SceneKit = {
  ArNavigator,
  ArScene,
  ArPlaneSelector,
  ArSky,
  ArNode,
  ArModel,
  ArParticles,
  ...shapes,
  registerMaterials,
  registerAnimations,
  // Viro reads a file where it lies, and anew for every component.
  warm() {},
  forget() {},
};
