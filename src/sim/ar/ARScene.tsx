import { ArScene } from '#/platform/ar/sceneKit';
import { simOnAmbientLight, simOnCameraUpdate, simOnTrackingUpdated } from '#/sim/engine/field/poseIntake';
import { useSimNonce } from '#/sim/engine/state';
import { SimContent } from '#/sim/scene/SimContent';
import './driverHandles';
import { sceneRef } from './handles';

/** The range's scene, built afresh at every reset. */
export function ARScene() {
  return (
    <ArScene
      key={useSimNonce()}
      ref={sceneRef}
      onCameraUpdate={simOnCameraUpdate}
      onTrackingUpdated={simOnTrackingUpdated}
      onAmbientLight={simOnAmbientLight}
    >
      <SimContent />
    </ArScene>
  );
}
