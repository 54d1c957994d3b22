import { useEffect, useMemo } from 'react';
import type { ViewSize, Zoom } from '#/platform/ar/contract';
import { getCamWorld } from '#/sim/engine/field/poseIntake';
import { canMeasurePrincipal } from '#/sim/engine/field/poseState';
import { clickRad } from '#/sim/engine/sight/clicks';
import { recalcZeroSceneShift, useZeroSceneShift } from '#/sim/engine/sight/sceneShift';
import { useScopeMag, useScopeShiftParams } from '#/sim/engine/sight/scope';
import { useZeroTick } from '#/sim/engine/sight/zeroingState';
import { navRef } from './handles';

/**
 * The scope's magnification, and the shift that brings the sight's point of aim under the reticle. It takes the view's
 * own size: the window's changes a moment earlier, and the difference would be measured as an error of the camera.
 */
export function useScopeZoom({ width, height }: ViewSize): Zoom {
  const magnification = useScopeMag();
  const { active, distM, elevClicks, unit, clickValue } = useScopeShiftParams();
  const zeroTick = useZeroTick();

  // biome-ignore lint/correctness/useExhaustiveDependencies: the tick says that there is a new pose to measure with
  useEffect(() => {
    void recalcZeroSceneShift({
      active,
      distM,
      elevClicks,
      clickRadV: clickRad(unit, clickValue),
      scopeMag: magnification,
      winW: width,
      winH: height,
      getCam: getCamWorld,
      canMeasure: canMeasurePrincipal,
      project: async (point) => navRef.current?.project(point),
    });
  }, [active, distM, elevClicks, unit, clickValue, magnification, width, height, zeroTick]);

  const { scx, scy } = useZeroSceneShift();
  return useMemo(() => ({ magnification, shiftX: scx, shiftY: scy }), [magnification, scx, scy]);
}
