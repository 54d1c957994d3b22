import truckProp from '../../../assets/registry/models/bundeswehr.glb';
import balloonSound from '../../../assets/shooting-sim/audio/balloon.wav';
import reloadSound from '../../../assets/shooting-sim/audio/recharge.wav';
import reloadSoundM4 from '../../../assets/shooting-sim/audio/recharge_m4.wav';
import sheetSound from '../../../assets/shooting-sim/audio/sheet.wav';
import shotSound from '../../../assets/shooting-sim/audio/shot.wav';
import groinImpactSound from '../../../assets/shooting-sim/audio/soldier_groin_impact.wav';
import headImpactSound from '../../../assets/shooting-sim/audio/soldier_headshoot.wav';
import soldierImpactSound from '../../../assets/shooting-sim/audio/soldier_impact.wav';
import tauntSound from '../../../assets/shooting-sim/audio/soldier_laughter.wav';
import wallImpactSound from '../../../assets/shooting-sim/audio/wall.wav';
import zombieSound from '../../../assets/shooting-sim/audio/zombie.wav';
import zombieImpactSound from '../../../assets/shooting-sim/audio/zombie_impact.wav';
import balloonTarget from '../../../assets/shooting-sim/models/balloon_target.glb';
import bridgeProp from '../../../assets/shooting-sim/models/bridge.glb';
import bunkerProp from '../../../assets/shooting-sim/models/bunker.glb';
import containersProp from '../../../assets/shooting-sim/models/containers.glb';
import cqbProp from '../../../assets/shooting-sim/models/cqb.glb';
import weaponModelM4 from '../../../assets/shooting-sim/models/m4.glb';
import pineProp from '../../../assets/shooting-sim/models/pine.glb';
import rangeTarget from '../../../assets/shooting-sim/models/range_target.glb';
import weaponModel from '../../../assets/shooting-sim/models/shutter_fn502.glb';
import weaponModelSnip from '../../../assets/shooting-sim/models/snipper.glb';
import tankProp02 from '../../../assets/shooting-sim/models/tank_02.glb';
import towerProp from '../../../assets/shooting-sim/models/tower.glb';
import wallProp from '../../../assets/shooting-sim/models/wall.glb';
import zombieTarget from '../../../assets/shooting-sim/models/zombie.glb';
import windParticle from '../../../assets/shooting-sim/textures/wind_particle.png';

export const simAssets = {
  shotSound,
  reloadSound,
  reloadSoundM4,
  sheetSound,
  balloonSound,
  soldierImpactSound,
  headImpactSound,
  groinImpactSound,
  zombieImpactSound,
  wallImpactSound,
  zombieSound,
  tauntSound,
  windParticle,
  weaponModel,
  weaponModelM4,
  weaponModelSnip,
  rangeTarget,
  balloonTarget,
  zombieTarget,
  wallProp,
  tankProp02,
  truckProp,
  towerProp,
  bridgeProp,
  pineProp,
  bunkerProp,
  containersProp,
  cqbProp,
} as const;
