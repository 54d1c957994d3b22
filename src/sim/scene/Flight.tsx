import { memo, useMemo } from 'react';
import { ArPolylines, ArSphere, ArSpheres } from '#/platform/ar/sceneKit';
import { useAim, useEntryPose, useLiveCamY } from '#/sim/engine/field/poseState';
import { useWind } from '#/sim/engine/field/wind';
import type { ShotRecord } from '#/sim/engine/records';
import { previewPath } from '#/sim/engine/shot/launch';
import { useRicochet } from '#/sim/engine/shot/ricochets';
import { useShotLog } from '#/sim/engine/shot/shotState';
import { useBbPos } from '#/sim/engine/shot/tracer';
import { useScoped } from '#/sim/engine/sight/scope';
import { useScopeDial } from '#/sim/engine/sight/scopeDial';
import { useZeroing } from '#/sim/engine/sight/zeroingState';
import { useCal } from '#/sim/engine/state';
import { BB_RADIUS, DRON_MAX_ARCS } from '#/sim/engine/tuning';
import { previewLines, shotLines } from './lines';
import { arcMaterial } from './materials';

/** Where a shot fired now would fly. */
export function TrajLine() {
  // `previewPath` reads all of these.
  const inputs = [
    useAim(),
    useEntryPose(),
    useLiveCamY(),
    useCal(),
    useWind(),
    useScoped(),
    useScopeDial(),
    useZeroing(),
  ];
  // biome-ignore lint/correctness/useExhaustiveDependencies: they are listed above
  const lines = useMemo(() => previewLines(previewPath()), inputs);

  if (!lines) return null;
  return (
    <>
      <ArPolylines lines={lines.arc} thickness={0.016} material="hx_sim_arc" />
      <ArPolylines lines={lines.shadow} thickness={0.02} opacity={0.5} material="hx_sim_shadow" />
      <ArPolylines lines={lines.drops} thickness={0.01} opacity={0.35} material="hx_sim_shadow" />
      <ArPolylines lines={lines.landing} thickness={0.025} material="hx_sim_traj" />
    </>
  );
}

export function BbInFlight() {
  const bb = useBbPos();
  return bb && <ArSphere position={bb.pos} radius={BB_RADIUS} segments={8} material="hx_sim_bb" />;
}

export function RicochetFx() {
  const spheres = Object.values(useRicochet()).map(({ pos, r }) => ({ position: pos, radius: r }));
  return spheres.length > 0 && <ArSpheres spheres={spheres} segments={6} material="hx_sim_ricochet" />;
}

export function WalkShots() {
  return useShotLog()
    .slice(0, DRON_MAX_ARCS)
    .map((shot, place) => <ShotArc key={shot.n} shot={shot} material={arcMaterial(place)} />);
}

const ShotArc = memo(function ShotArc({ shot, material }: { shot: ShotRecord; material: string }) {
  const { arc, ricochet, miss } = useMemo(() => shotLines(shot), [shot]);
  return (
    <>
      <ArPolylines lines={arc} thickness={0.02} material={material} />
      {ricochet && <ArPolylines lines={ricochet} thickness={0.012} material="hx_sim_ricochet" />}
      {miss && <ArPolylines lines={miss} thickness={0.03} material={material} />}
    </>
  );
});
