import { useStageMode } from '#/core/navigation/stage';
import { ArScene } from '#/platform/ar/sceneKit';
import { simOnAmbientLight, simOnCameraUpdate, simOnTrackingUpdated } from '#/sim/engine/field/poseIntake';
import { useSimNonce } from '#/sim/engine/state';
import { SimContent } from '#/sim/scene/SimContent';
import './driverHandles';
import { sceneRef } from './handles';
import { ViewerScene } from './viewer/scene/ViewerScene';

/** The range's scene, built afresh at every reset. */
function RangeScene() {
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

export const ARScene = () => (useStageMode() === 'sim' ? <RangeScene /> : <ViewerScene />);
