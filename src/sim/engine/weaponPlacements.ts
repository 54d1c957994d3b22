/** Where the user has put each weapon on the screen, as it is stored. */
import * as v from 'valibot';
import { isRecord, parseJson } from '#/core/json';
import { stored } from '#/core/stored';
import { WEAPONS, type WeaponKey } from './weaponProfiles';

const finite = v.pipe(v.number(), v.finite());
const placementSchema = v.object({ px: finite, py: finite, pz: finite, rx: finite, ry: finite, rz: finite, s: finite });

/** From the camera: position in metres, rotation in degrees, and the scale. */
export type ViewmodelPlacement = v.InferOutput<typeof placementSchema>;
export type Placements = Readonly<Record<string, ViewmodelPlacement>>;

export const PLACEMENT_FIELDS = Object.keys(placementSchema.entries);

export function defaultPlacement(key: WeaponKey): ViewmodelPlacement {
  const { pos0, rot0, scale0 } = WEAPONS[key];
  return { px: pos0[0], py: pos0[1], pz: pos0[2], rx: rot0[0], ry: rot0[1], rz: rot0[2], s: scale0 };
}

const placements = stored<Placements>('halvorex.sim.weaponcal', {
  parse(text) {
    const found = parseJson(text);
    const sound = Object.entries(isRecord(found) ? found : {}).flatMap(([key, entry]) => {
      const result = v.safeParse(placementSchema, entry);
      return result.success ? [[key, result.output] as const] : [];
    });
    return Object.fromEntries(sound);
  },
  format: (map) => JSON.stringify(map),
});

const calibrated = stored<string[]>('halvorex.sim.calibrated', {
  parse(text) {
    const found = parseJson(text);
    return Array.isArray(found) ? found.filter((key) => typeof key === 'string') : [];
  },
  format: (keys) => JSON.stringify(keys),
});

export const loadWeaponCals = placements.read;
export const saveWeaponCals = placements.write;
export const loadCalibratedWeapons = calibrated.read;
export const saveCalibratedWeapons = calibrated.write;
