import { chosenKit } from '#/platform/ar/chosenKit';

/** Heavy: only what the stage loads may import it. */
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
} = chosenKit;
