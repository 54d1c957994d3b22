import { useCallback, useEffect, useLayoutEffect, useMemo, useState } from 'react';
import { log } from '#/core/diagnostics/log';
import { useStageOpen } from '#/core/navigation/stage';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { ArNavigator } from '#/platform/ar/sceneKit';
import { keepLargeAssets } from '#/platform/storage/largeAssets';
import '#/sim/challenges/referee';
import { openShootingSim } from '#/sim/engine/session';
import { SimChrome } from '#/sim/hud/SimChrome';
import { ARScene } from './ARScene';
import { navRef } from './handles';
import { StageNotice } from './StageNotice';
import { useDronePitch } from './useDronePitch';
import { useScopeZoom } from './useScopeZoom';

/** A component of its own, so that a turn of the scope's dial redraws neither the HUD nor the scene. */
function ArView({ active, onUnavailable }: { active: boolean; onUnavailable(error: unknown): void }) {
  const [size, setSize] = useState({ width: 0, height: 0 });
  const zoom = useScopeZoom(size);
  const pitch = useDronePitch();
  const scene = useMemo(() => <ARScene />, []);
  return (
    <ArNavigator
      ref={navRef}
      active={active}
      zoom={zoom}
      onSize={setSize}
      steeredPitch={pitch}
      onUnavailable={onUnavailable}
    >
      {scene}
    </ArNavigator>
  );
}

/** The range: its 3D view, and the HUD over it. */
export function Stage() {
  const lang = useLang();
  const open = useStageOpen();
  const [unavailable, setUnavailable] = useState(false);
  const giveUp = useCallback((error: unknown) => {
    log.warn('sim.stage', `no 3D view: ${error}`);
    setUnavailable(true);
  }, []);

  // A layout effect, so that the session is set up before the HUD's effects ask for it.
  useLayoutEffect(() => {
    if (open) openShootingSim();
    // The next opening tries again: a browser may only have been short of GL contexts.
    else setUnavailable(false);
  }, [open]);
  useEffect(() => {
    if (open) void keepLargeAssets();
  }, [open]);

  if (unavailable) {
    return <StageNotice problem={`${t(lang, 'equipment.model_view_3d')}: ${t(lang, 'about.ar_none')}`} />;
  }
  return (
    <>
      <ArView active={open} onUnavailable={giveUp} />
      <SimChrome />
    </>
  );
}
