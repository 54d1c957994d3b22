import { logError } from '#/core/diagnostics/log';
import { ArAmbientLight, ArBox, ArDirectionalLight, ArModel, ArNode, ArSky } from '#/platform/ar/sceneKit';
import { useZombieChallengeActive } from '#/sim/challenges/attemptStore';
import { useLiveCamY } from '#/sim/engine/field/poseState';
import { useSimView, useStickTurn } from '#/sim/engine/field/views';
import type { EntryPose } from '#/sim/engine/records';
import { SKY_360_SRC, SKY_360_SRC_ZOMBIE } from '#/sim/engine/skies';
import { useCal, useEnv, useFloorDrop } from '#/sim/engine/state';
import {
  ENCL_H,
  ENCL_L,
  ENCL_W,
  FIELD_D,
  SIM_LIGHT_AMBIENT,
  SIM_LIGHT_DIRECTIONAL,
  SIM_LIGHT_FILL,
  SKY_360_YAW,
  WALK_EYE_H,
  ZOMBIE_LIGHT_AMBIENT,
  ZOMBIE_LIGHT_DIRECTIONAL,
} from '#/sim/engine/tuning';
import { alongEntry } from './viewFrame';

export function Lights() {
  const night = useZombieChallengeActive();
  return (
    <>
      <ArAmbientLight {...(night ? ZOMBIE_LIGHT_AMBIENT : SIM_LIGHT_AMBIENT)} />
      <ArDirectionalLight {...(night ? ZOMBIE_LIGHT_DIRECTIONAL : SIM_LIGHT_DIRECTIONAL)} />
      {!night && <ArDirectionalLight {...SIM_LIGHT_FILL} />}
    </>
  );
}

/** The sticks turn the field around the visitor, and the sky goes along. */
export function Sky() {
  const source = useZombieChallengeActive() ? SKY_360_SRC_ZOMBIE : SKY_360_SRC;
  const { right, up } = useStickTurn();
  return (
    <ArNode rotation={[-up, 0, 0]}>
      <ArSky source={source} yaw={SKY_360_YAW + right} onError={(error) => logError('sim.sky', error)} />
    </ArNode>
  );
}

export function Environment({ entry }: { entry: EntryPose }) {
  const env = useEnv();
  const { envY, envS } = useCal();
  const groundY = useLiveCamY() - useFloorDrop();
  if (!env) return null;
  return (
    <ArNode {...alongEntry(entry, groundY + envY)}>
      <ArModel source={env.src} scale={envS} onError={(error) => logError('sim.env.model', error)} />
    </ArNode>
  );
}

/** A dark room that stands in for the sky. */
export function Enclosure({ entry }: { entry: EntryPose }) {
  const { near } = useCal();
  const floorDrop = useFloorDrop();
  const drop = useSimView() === 'walk' ? WALK_EYE_H + 0.15 : floorDrop;
  return (
    <ArNode {...alongEntry(entry, useLiveCamY() - drop)}>
      <ArBox
        position={[0, ENCL_H / 2, -(near + FIELD_D / 2)]}
        width={ENCL_W}
        height={ENCL_H}
        length={ENCL_L}
        material="hx_sim_sky"
      />
    </ArNode>
  );
}
