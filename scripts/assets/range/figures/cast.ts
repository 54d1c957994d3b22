/** The figures: how each looks, what it carries, what it can do and at what scale the app draws it. */
import type { Model } from '../kit/glb';
import { smooth } from '../kit/maths';
import type { Mesh } from '../kit/mesh';
import { bakeOcclusion, contactShadow } from '../kit/occlusion';
import { rigid } from '../kit/rig';
import { PISTOL_MUZZLE, pistolParts } from '../weapons/pistol';
import { rifleParts } from '../weapons/rifle';
import { akParts } from './looks/ak';
import { speedsofter } from './looks/speedsofter';
import { DESERT, GUARD, trooper, URBAN } from './looks/trooper';
import { winterSoldier } from './looks/winterSoldier';
import { bloatedZombie, gauntZombie } from './looks/zombies';
import { bake, type Repertoire } from './motion/bake';
import { BLOATED, RIFLEMAN, UNARMED } from './motion/bearings';
import { holdingAim } from './motion/pistol';
import { extraClips, playerClips, ZOMBIE_CLIPS } from './motion/repertoires';
import { atWeaponBone, humanoid } from './skeleton';

export interface Figure {
  /** Its path below `assets/`. */
  file: string;
  scale: number;
  look(): Mesh;
  weapon?(): { body: Mesh; magazine: Mesh };
  clips: Repertoire;
}

export interface RegistryFigure extends Figure {
  key: string;
  name: string;
  height: number;
  character: string;
  weaponName: string | null;
}

function registered(figure: Omit<RegistryFigure, 'key' | 'file'>): RegistryFigure {
  const key = `gen_${figure.character}__${figure.weaponName ?? 'none'}`;
  return { ...figure, key, file: `registry/models/${key}.glb` };
}

export const REGISTRY_FIGURES = [
  registered({
    name: 'Airsofter · M4',
    character: 'airsofer',
    weaponName: 'm4',
    height: 1.75,
    scale: 92.105263,
    look: () => trooper(DESERT),
    weapon: () => rifleParts(false),
    clips: playerClips(RIFLEMAN),
  }),
  registered({
    name: 'Airsofter',
    character: 'airsofer',
    weaponName: null,
    height: 1.75,
    scale: 92.105263,
    look: speedsofter,
    clips: playerClips(UNARMED),
  }),
  registered({
    name: 'Zombie',
    character: 'chumbi',
    weaponName: null,
    height: 1.7,
    scale: 89.473684,
    look: bloatedZombie,
    clips: extraClips(BLOATED),
  }),
  registered({
    name: 'Russian Soldier · AK-47',
    character: 'russian_soldier',
    weaponName: 'ak47',
    height: 1.8,
    scale: 1.005587,
    look: winterSoldier,
    weapon: akParts,
    clips: extraClips(RIFLEMAN),
  }),
];

export const ZOMBIE: Figure = {
  file: 'shooting-sim/models/zombie.glb',
  scale: 91,
  look: gauntZombie,
  clips: ZOMBIE_CLIPS,
};

export const SHOOTER: Figure = {
  file: 'shooting-sim/models/shooter.glb',
  scale: 0.00986,
  look: () => trooper(URBAN),
  weapon() {
    const { body, slide, magazine } = pistolParts(false);
    return { body: [...body, ...slide], magazine };
  },
  clips: { 'Pistol Idle': holdingAim(PISTOL_MUZZLE.toArray()) },
};

/** No part of the app: the local server puts him into its sample pack. */
const DEPOT_GUARD: Figure = {
  file: 'server/depot_guard.glb',
  scale: 1,
  look: () => trooper(GUARD),
  weapon: akParts,
  clips: playerClips(RIFLEMAN),
};

export const FIGURES = [...REGISTRY_FIGURES, ZOMBIE, SHOOTER, DEPOT_GUARD];

/** Baked apart from the body, or its shadow would stay on the chest when it moves. */
function carried({ weapon }: Figure): Mesh {
  if (!weapon) return [];
  const { body, magazine } = weapon();
  return atWeaponBone(bakeOcclusion([...rigid(body, 'weapon'), ...rigid(magazine, 'magazine')], 0.05));
}

export function figureModel(figure: Figure): Model {
  const bones = humanoid();
  const body = bakeOcclusion(figure.look(), 0.16);
  // Darker towards the feet, which seats a figure on a ground that casts no light back.
  for (const { colour, position } of body) colour.multiplyScalar(0.72 + 0.28 * smooth(0, 1.3, position.y));
  return {
    mesh: [...body, ...carried(figure)],
    shadow: rigid(contactShadow(0.5, 0.5), 'shadow'),
    bones,
    clips: bake(bones, figure.clips),
    standsPosed: true,
    roughness: 0.8,
    drawScale: figure.scale,
  };
}
