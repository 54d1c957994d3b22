/** The list of built-in models that the app reads. The vehicles' files are made with the props. */
import { REGISTRY_FIGURES, type RegistryFigure } from './cast';

/**
 * Turns each registered figure and each row of a fixed vehicle table into a plain entry of one
 * list, figures first. A figure's clip names come from the keys of its `clips`, so they follow the
 * registry.
 */
function figureEntry({ key, name, scale, height, clips, character, weaponName }: RegistryFigure) {
  const clipNames = Object.keys(clips);
  return {
    key,
    name,
    category: 'target',
    family: 'target',
    glb: `models/${key}.glb`,
    scale,
    yaw: 0,
    anchorY: 0,
    markZ: 0.05,
    hitVolume: 'humanoid',
    realHeightM: height,
    idleClip: 'idle',
    clips: clipNames,
    source: 'weapon-grip',
    character,
    weapon: weaponName,
  };
}

const VEHICLES = [
  { key: 'bundeswehr', name: 'Bundeswehr', scale: 0.040123, anchorY: 0.5819, halfW: 3.6343, height: 2.75 },
  { key: 'tank_02', name: 'Tank-02', scale: 0.36062, anchorY: 0.0974, halfW: 0.6507, height: 2 },
];

/**
 * The remaining measures pass through unchanged, so a field added to the table appears in the
 * entry, and the height appears twice, as `height` and `realHeightM`.
 */
function vehicleEntry({ key, name, ...measures }: (typeof VEHICLES)[number]) {
  return {
    key,
    name,
    category: 'vehicle',
    family: 'prop',
    glb: `models/${key}.glb`,
    yaw: 0,
    ...measures,
    realHeightM: measures.height,
    clips: [],
    sounds: null,
    source: 'ar-assets',
  };
}

export const manifest = () => [...REGISTRY_FIGURES.map(figureEntry), ...VEHICLES.map(vehicleEntry)];
