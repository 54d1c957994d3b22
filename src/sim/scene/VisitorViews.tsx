import { memo } from 'react';
import { logError } from '#/core/diagnostics/log';
import { ArModel, ArNode, ArPolylines, ArQuad, ArText } from '#/platform/ar/sceneKit';
import { useZombieChallengeActive } from '#/sim/challenges/attemptStore';
import { useLiveCamY } from '#/sim/engine/field/poseState';
import { useDronePose, useStickTurn, useWalk } from '#/sim/engine/field/views';
import type { EntryPose } from '#/sim/engine/records';
import { useShooterHeightM } from '#/sim/engine/state';
import {
  FIELD_W,
  GRID_MARKS,
  SHOOTER_CLIP,
  SHOOTER_ENABLED,
  SHOOTER_YAW,
  shooterScaleForHeight,
  WALK_BACK,
  WALK_EYE_H,
} from '#/sim/engine/tuning';
import { SimPops } from './Effects';
import { WalkShots } from './Flight';
import { SHOOTER_SRC } from './files';
import { WALK_FAR, WALK_GRID, WALK_HALF_W } from './lines';
import { LABEL_COLOR } from './materials';
import { SimProps } from './props/SimProps';
import { SimTargets } from './targets/SimTargets';
import { aroundVisitor } from './viewFrame';

export function WalkView({ entry }: { entry: EntryPose }) {
  const walker = useWalk();
  const { right, up } = useStickTurn();
  return (
    <ArNode position={[entry.pos[0], useLiveCamY(), entry.pos[2]]} rotation={[-up, 0, 0]}>
      <ArNode {...aroundVisitor(entry, walker, right, WALK_EYE_H)}>
        <VisitedField />
      </ArNode>
    </ArNode>
  );
}

export function DroneView({ entry }: { entry: EntryPose }) {
  const drone = useDronePose();
  const { right } = useStickTurn();
  return (
    <ArNode position={[entry.pos[0], useLiveCamY(), entry.pos[2]]}>
      <ArNode {...aroundVisitor(entry, drone, right, drone.alt)}>
        <VisitedField />
      </ArNode>
    </ArNode>
  );
}

const VisitedField = memo(function VisitedField() {
  return (
    <>
      <WalkGround />
      <WalkShots />
      <SimProps />
      <SimTargets />
      <SimPops />
      {SHOOTER_ENABLED && <ShooterModel />}
    </>
  );
});

function WalkGround() {
  const night = useZombieChallengeActive();
  return (
    <>
      <ArQuad
        position={[0, 0, (WALK_BACK - WALK_FAR) / 2]}
        rotation={[-90, 0, 0]}
        width={FIELD_W}
        height={WALK_BACK + WALK_FAR}
        opacity={0.6}
        material={night ? 'hx_sim_ground_zombie' : 'hx_sim_ground'}
      />
      <ArPolylines lines={WALK_GRID} thickness={0.03} opacity={0.35} material="hx_sim_grid" />
      {GRID_MARKS.filter((dist) => dist > 0).map((dist) => (
        <ArText
          key={dist}
          text={String(dist)}
          position={[WALK_HALF_W + 0.8, 0.05, -dist]}
          rotation={[-90, 0, 0]}
          scale={1.4}
          fontSize={30}
          color={LABEL_COLOR}
        />
      ))}
    </>
  );
}

function ShooterModel() {
  return (
    <ArModel
      source={SHOOTER_SRC}
      rotation={[0, SHOOTER_YAW, 0]}
      scale={shooterScaleForHeight(useShooterHeightM())}
      clip={{ name: SHOOTER_CLIP, loop: true }}
      onError={(error) => logError('sim.shooter.model', error)}
    />
  );
}
