/*
 * Draws the held weapon as nested layers: the outer node follows the camera pose, the next one
 * plays the recoil, and the model inside takes its offset from the calibration and its clip from
 * the rig. The two wrappers subscribe to their own state and hand down the same children, so a new
 * pose or a shot does not draw the model again. The clip is chosen on each render: a running test
 * first, then a reload, then the idle.
 */
import { type ReactNode, useState } from 'react';
import { logError } from '#/core/diagnostics/log';
import type { Playback } from '#/platform/ar/contract';
import { ArModel, ArNode } from '#/platform/ar/sceneKit';
import { useWeaponPose } from '#/sim/engine/field/poseState';
import { useFireNonce, useReloadNonce } from '#/sim/engine/shot/shotState';
import { useCal, useWeaponAnimTest, type WeaponRig } from '#/sim/engine/state';
import { WEAPON_ANIMATE } from '#/sim/engine/tuning';
import { useElapsed } from './timing';

const onError = (error: unknown) => logError('sim.weapon.model', error);

export function WeaponModel({ rig }: { rig: WeaponRig }) {
  const { px, py, pz, rx, ry, rz, s } = useCal();
  const clip = useWeaponClip(rig);
  return (
    <Held>
      <Recoil>
        <ArModel
          source={rig.src}
          position={[px, py, pz]}
          rotation={[rx, ry, rz]}
          scale={s}
          clip={clip}
          onError={onError}
        />
      </Recoil>
    </Held>
  );
}

/** All that a camera frame draws again. */
function Held({ children }: { children: ReactNode }) {
  const { pos, rot } = useWeaponPose();
  return (
    <ArNode heldByCamera position={pos} rotation={rot} opacity={0} animation={{ name: 'weaponFadeIn' }}>
      {children}
    </ArNode>
  );
}

function Recoil({ children }: { children: ReactNode }) {
  const shots = useFireNonce();
  // Shot 1 plays `recoilKickB`, shot 2 `recoilKickA`, shot 3 `recoilKickB` again, so the name
  // differs from one shot to the next.
  const kick = { name: shots % 2 === 1 ? 'recoilKickB' : 'recoilKickA' };
  return <ArNode animation={shots > 0 ? kick : undefined}>{children}</ArNode>;
}

/** Long enough for the model to see another clip, so that the same test plays again. */
const TEST_GAP_MS = 16;

function useWeaponClip({ idle, shot, reload, reloadMs, loopIdle }: WeaponRig): Playback {
  const test = useWeaponAnimTest();
  // Kept from the first render, so a test asked for before this mount does not play; a later
  // change of `test.n` does.
  const [testAtMount] = useState(test.n);
  const testing = useElapsed(test.n === testAtMount ? null : TEST_GAP_MS, test.n);

  const reloads = useReloadNonce();
  // Starts at the current count, so that mounting does not replay an old reload.
  const [playedReloads, setPlayedReloads] = useState(reloads);
  const reloading = reloads !== playedReloads;
  const overdue = useElapsed(reloading ? reloadMs : null, reloads);
  // Ends a reload whose clip never reports its finish. Setting state while rendering makes React
  // render again at once, now with `reloading` false.
  if (overdue) setPlayedReloads(reloads);

  if (testing && test.clip) return { name: test.clip };
  if (reloading) return { name: reload, onFinish: () => setPlayedReloads(reloads) };
  return { name: idle || shot, run: WEAPON_ANIMATE, loop: loopIdle };
}
