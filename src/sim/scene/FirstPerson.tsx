import { type ReactNode, useMemo } from 'react';
import { ArNode, ArParticles, ArQuad } from '#/platform/ar/sceneKit';
import { useZombieChallengeActive } from '#/sim/challenges/attemptStore';
import { windWorldVec } from '#/sim/engine/field/fieldWind';
import { useLiveCamY, usePoseStable, useTracking } from '#/sim/engine/field/poseState';
import { useWind } from '#/sim/engine/field/wind';
import type { EntryPose } from '#/sim/engine/records';
import { useScoped } from '#/sim/engine/sight/scope';
import { useCal, useFloorDrop, useWeapon } from '#/sim/engine/state';
import { FIELD_BACK0, FIELD_D, FIELD_W, WIND_BOX_UP } from '#/sim/engine/tuning';
import { SimPops, ZombieFires } from './Effects';
import { windEmitter } from './emitters';
import { BbInFlight, RicochetFx, TrajLine } from './Flight';
import { SimProps } from './props/SimProps';
import { SimTargets } from './targets/SimTargets';
import { alongEntry } from './viewFrame';
import { WeaponModel } from './WeaponModel';

export function Field({ entry }: { entry: EntryPose }) {
  const night = useZombieChallengeActive();
  return (
    <UnderShooter entry={entry}>
      <FieldGrid night={night} />
      {night && <ZombieFires />}
      <SimProps />
      <SimTargets />
      <SimPops />
      <Preview />
      <BbInFlight />
      <RicochetFx />
    </UnderShooter>
  );
}

/** The floor follows the phone's height; what stands on it is not drawn again for that. */
function UnderShooter({ entry, children }: { entry: EntryPose; children: ReactNode }) {
  return <ArNode {...alongEntry(entry, useLiveCamY() - useFloorDrop())}>{children}</ArNode>;
}

function FieldGrid({ night }: { night: boolean }) {
  const far = useCal().near + FIELD_D;
  return (
    <ArQuad
      position={[0, 0.01, (FIELD_BACK0 - far) / 2]}
      rotation={[-90, 0, 0]}
      width={FIELD_W}
      height={far + FIELD_BACK0}
      opacity={0.55}
      material={night ? 'hx_sim_floor_zombie' : 'hx_sim_floor'}
    />
  );
}

function Preview() {
  const { showTraj } = useCal();
  const { everNormal } = useTracking();
  return showTraj && everNormal && <TrajLine />;
}

export function Weapon() {
  const rig = useWeapon();
  const { everNormal } = useTracking();
  const { hideWeapon } = useCal();
  const scoped = useScoped();
  const stable = usePoseStable();
  return rig && everNormal && stable && !scoped && !hideWeapon && <WeaponModel rig={rig} />;
}

export function WindParticles({ entry }: { entry: EntryPose }) {
  const wind = useWind();
  const y = useLiveCamY() + WIND_BOX_UP;
  const emitter = useMemo(() => windEmitter(windWorldVec(wind, entry.yawRad)), [wind, entry]);
  return wind.enabled && <ArParticles position={[entry.pos[0], y, entry.pos[2]]} emitter={emitter} />;
}
