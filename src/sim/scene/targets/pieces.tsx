/*
 * Draws the small pieces that go with a target: its distance label, hit-point bar, hit marks and
 * the debug view of its hit volumes. Positions are relative to the node that the caller puts them
 * in. The label and the marks read their stores themselves, while the bar and the volumes depend
 * on their props alone and are memoised.
 */
import { memo, useMemo } from 'react';
import { clamp } from '#/core/math';
import { ArNode, ArQuad, ArSphere, ArSpheres, ArText } from '#/platform/ar/sceneKit';
import type { TargetHp } from '#/sim/challenges/combatStores';
import type { SimTarget } from '#/sim/engine/records';
import type { HitVolume } from '#/sim/engine/targets/kinds';
import { motionSnapStore, useTargetMarks } from '#/sim/engine/targets/targetState';
import { TARGET_MARK_RADIUS } from '#/sim/engine/tuning';
import { LABEL_COLOR } from '#/sim/scene/materials';

export function DistanceLabel({ target, y }: { target: SimTarget; y: number }) {
  // Rounded inside the selector, so that the selected value changes only with the whole metre:
  // 24.6 and 25.4 both give 25.
  const metres = motionSnapStore.useSelector((snaps) => Math.round((snaps[target.id] ?? target).dist));
  return <ArText text={`${metres} m`} position={[0, y, 0]} billboard scale={0.5} fontSize={30} color={LABEL_COLOR} />;
}

/**
 * Width of a full bar; it leaves 0.0119 of the background free at each end.
 */
const FILL_WIDTH = 0.4762;

/**
 * A share on the border takes the lower colour: exactly 0.5 is `hx_hp_mid`, exactly 0.25
 * `hx_hp_lo`.
 */
function fillMaterial(share: number): string {
  if (share > 0.5) return 'hx_hp_hi';
  return share > 0.25 ? 'hx_hp_mid' : 'hx_hp_lo';
}

export const HpBar = memo(function HpBar({ cur, max, y }: TargetHp & { y: number }) {
  // The fill is moved left by half of what it lacks, which keeps its left end in place: at 0.5 it
  // is 0.2381 wide, centred on -0.119, and so runs from -0.2381 to 0.
  const share = clamp(cur / max, 0, 1);
  return (
    <ArNode position={[0, y, 0]} billboard>
      <ArQuad width={0.5} height={0.07} opacity={0.6} material="hx_hp_bg" />
      <ArQuad
        position={[(-FILL_WIDTH * (1 - share)) / 2, 0, 0.003]}
        width={Math.max(0.001, FILL_WIDTH * share)}
        height={0.0462}
        material={fillMaterial(share)}
      />
    </ArNode>
  );
});

export function HitMarks({ targetId, markZ }: { targetId: number; markZ: number }) {
  const marks = useTargetMarks();
  const spheres = useMemo(
    () =>
      marks
        .filter((mark) => mark.targetId === targetId)
        .map(({ u, w, d = markZ }) => ({ position: [u, w, d] as const, radius: TARGET_MARK_RADIUS })),
    [marks, targetId, markZ],
  );
  return spheres.length > 0 && <ArSpheres spheres={spheres} material="hx_sim_hit" />;
}

export const VolumeDebug = memo(function VolumeDebug({ volumes }: { volumes: readonly HitVolume[] }) {
  return (
    <ArNode opacity={0.6}>
      <ArSphere position={[0, 0.09, 0]} radius={0.09} material="hx_sim_bull" />
      {volumes.map((volume) => {
        const { id, cx, cy, cz, rx, rz } = volume;
        // Either shape is drawn as a sphere of radius `rx`, stretched to fit: a half height of 0.5
        // with `rx` 0.2 scales y by 2.5. `rx` must not be 0.
        const halfHeight = volume.shape === 'cylinder' ? volume.hy : volume.ry;
        return (
          <ArSphere
            key={id}
            position={[cx, cy, cz]}
            radius={rx}
            scale={[1, halfHeight / rx, rz / rx]}
            material="hx_sim_hit"
          />
        );
      })}
    </ArNode>
  );
});
