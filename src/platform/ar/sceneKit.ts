import type { SceneKit } from './contract';
import { threeKit } from './three/kit';

/** The one place that chooses the engine. Heavy: only what the stage loads may import it. */
export const {
  ArNavigator,
  ArScene,
  ArNode,
  ArBox,
  ArQuad,
  ArImage,
  ArSphere,
  ArSpheres,
  ArPolylines,
  ArText,
  ArModel,
  ArSky,
  ArAmbientLight,
  ArDirectionalLight,
  ArPointLight,
  ArParticles,
  ArPlaneSelector,
  registerMaterials,
  registerAnimations,
  warm,
  forget,
}: SceneKit = threeKit;
