import type { Vec3 } from './vectors';

/** The drawer steps through them in this order. */
export const WEAPON_KEYS = ['shutter_fn502', 'm4', 'snipper'] as const;
export type WeaponKey = (typeof WEAPON_KEYS)[number];

export const isWeaponKey = (key: unknown): key is WeaponKey => WEAPON_KEYS.includes(key as WeaponKey);

/** A weapon as it is held before the camera. */
export interface WeaponProfile {
  key: WeaponKey;
  label: string;
  /** Keys of `simAssets` and not the files, so that the scripts that make those files can read this table. */
  model: 'weaponModel' | 'weaponModelM4' | 'weaponModelSnip';
  reloadSound: 'reloadSound' | 'reloadSoundM4';
  idleClip: string;
  shotClip: string;
  reloadClip: string;
  reloadMs: number;
  loopIdle: boolean;
  magSize: number;
  /** The placement from the camera until the user calibrates it. */
  pos0: Vec3;
  rot0: Vec3;
  scale0: number;
  scope?: { levels: readonly number[] };
}

export const WEAPONS: Readonly<Record<WeaponKey, WeaponProfile>> = {
  shutter_fn502: {
    key: 'shutter_fn502',
    label: 'FN502',
    model: 'weaponModel',
    reloadSound: 'reloadSound',
    idleClip: 'Armature|FN_Shot',
    shotClip: 'Armature|FN_Shot',
    reloadClip: 'Armature|FN_ReloadFull',
    reloadMs: 2600,
    loopIdle: false,
    magSize: 15,
    pos0: [-0.03, -0.18, -0.27],
    rot0: [-10, 185, -10],
    scale0: 0.65,
  },
  m4: {
    key: 'm4',
    label: 'M4',
    model: 'weaponModelM4',
    reloadSound: 'reloadSoundM4',
    idleClip: 'M4_Idle',
    shotClip: 'M4_Shot',
    reloadClip: 'M4_Reload',
    reloadMs: 3700,
    loopIdle: false,
    magSize: 30,
    pos0: [0, -0.14, -0.35],
    rot0: [0, 180, 0],
    scale0: 0.037,
  },
  snipper: {
    key: 'snipper',
    label: 'SNIPER',
    model: 'weaponModelSnip',
    reloadSound: 'reloadSoundM4',
    idleClip: 'SNIP_Idle',
    shotClip: 'SNIP_Shot',
    reloadClip: 'SNIP_Reload',
    reloadMs: 2600,
    loopIdle: false,
    magSize: 10,
    pos0: [0, -0.14, -0.35],
    rot0: [0, 180, 0],
    scale0: 0.0026,
    scope: { levels: [4, 6, 8] },
  },
};

export const ACTIVE_WEAPON: WeaponKey = 'shutter_fn502';
export const ACTIVE_WEAPON_PROFILE = WEAPONS[ACTIVE_WEAPON];
