import type { ArSource } from '#/platform/ar/contract';
import { SKY_360_SRC, SKY_360_SRC_ZOMBIE } from '#/sim/engine/skies';
import { registrySources } from '#/sim/registry/registry';
import { simAssets } from '#/sim/registry/simAssets';
import shooter from '../../../assets/shooting-sim/models/shooter.glb';

export const SHOOTER_SRC = shooter;

/** What the scene fetches ahead of its use, the most needed first. The large buildings wait for a level to ask. */
export const WARM_FILES: readonly ArSource[] = [
  SKY_360_SRC,
  simAssets.rangeTarget,
  simAssets.balloonTarget,
  simAssets.windParticle,
  SHOOTER_SRC,
  ...registrySources(),
  simAssets.zombieTarget,
  SKY_360_SRC_ZOMBIE,
  simAssets.pineProp,
  simAssets.wallProp,
  simAssets.tankProp02,
  simAssets.truckProp,
  simAssets.towerProp,
  simAssets.bridgeProp,
];
