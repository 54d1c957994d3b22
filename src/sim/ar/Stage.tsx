import { useCallback, useEffect, useLayoutEffect, useMemo, useState } from 'react';
import { log, logError } from '#/core/diagnostics/log';
import { useStageMode, useStageOpen } from '#/core/navigation/stage';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { ArNavigator } from '#/platform/ar/sceneKit';
import { keepLargeAssets } from '#/platform/storage/largeAssets';
import '#/sim/challenges/referee';
import { openShootingSim } from '#/sim/engine/session';
import { useEscena } from '#/sim/engine/state';
import { SimChrome } from '#/sim/hud/SimChrome';
import { ARScene } from './ARScene';
import { CameraNotice, useCameraAccess } from './CameraNotice';
import { navRef } from './handles';
import { StageNotice } from './StageNotice';
import { useDronePitch } from './useDronePitch';
import { useScopeZoom } from './useScopeZoom';
import { STUDIO_PITCH_DEG } from './viewer/constants';
import { useStudio } from './viewer/state';
import { ViewerChrome } from './viewer/ViewerChrome';

// The overlay takes them from here, so that the viewer needs no bundle of its own.
export { ArAssetPicker } from './viewer/ArAssetPicker';
export { openArAsset, openArTest } from './viewer/controller';

const onFallback = (error: unknown) => log.warn('sim.stage', `no world tracking: ${error}`);
const onCameraError = (error: unknown) => logError('artest.camera', error);

/** A component of its own, so that a turn of the scope's dial redraws neither the HUD nor the scene. */
function ArView({ active, onUnavailable }: { active: boolean; onUnavailable(error: unknown): void }) {
  const [size, setSize] = useState({ width: 0, height: 0 });
  const zoom = useScopeZoom(size);
  const isRange = useStageMode() === 'sim';
  const dronePitch = useDronePitch();
  const studio = useStudio();
  const hasSky = useEscena();
  const viewerPitch = studio ? STUDIO_PITCH_DEG : undefined;
  const scene = useMemo(() => <ARScene />, []);
  return (
    <ArNavigator
      ref={navRef}
      active={active}
      zoom={zoom}
      onSize={setSize}
      steeredPitch={isRange ? dronePitch : viewerPitch}
      seeThrough={isRange ? !hasSky : !studio}
      onCameraError={onCameraError}
      onFallback={onFallback}
      onUnavailable={onUnavailable}
    >
      {scene}
    </ArNavigator>
  );
}

/** One 3D view, and over it the range's HUD or the model viewer's controls. */
export function Stage() {
  const lang = useLang();
  const open = useStageOpen();
  const isRange = useStageMode() === 'sim';
  const needsCamera = !useStudio() && !isRange;
  const access = useCameraAccess(open && needsCamera);
  const sceneShown = !needsCamera || access.permission === 'granted';
  const [unavailable, setUnavailable] = useState(false);
  const giveUp = useCallback((error: unknown) => {
    log.warn('sim.stage', `no 3D view: ${error}`);
    setUnavailable(true);
  }, []);

  // A layout effect, so that the session is set up before the HUD's effects ask for it.
  useLayoutEffect(() => {
    if (open && isRange) openShootingSim();
    // The next opening tries again: a browser may only have been short of GL contexts.
    if (!open) setUnavailable(false);
  }, [open, isRange]);
  useEffect(() => {
    if (open) void keepLargeAssets();
  }, [open]);

  if (unavailable) {
    return <StageNotice problem={`${t(lang, 'equipment.model_view_3d')}: ${t(lang, 'about.ar_none')}`} />;
  }
  return (
    <>
      <ArView active={open && sceneShown} onUnavailable={giveUp} />
      {!sceneShown && <CameraNotice {...access} />}
      {isRange ? <SimChrome /> : <ViewerChrome sceneShown={sceneShown} />}
    </>
  );
}
