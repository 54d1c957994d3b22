/// <reference types="node" />
import { existsSync, readdirSync } from 'node:fs';
import { MODEL_FILES, SOUND_FILES } from './files';
import { REGISTRY, readManifest, registryByKey, registrySources, registrySrc } from './registry';

const filesIn = (folder: string) => (existsSync(folder) ? readdirSync(folder).sort() : []);

// The folders are looked up from the working directory, so this has to run at the project's root.
test('every file of the folders is bundled, and every entry has its model', () => {
  expect(Object.keys(MODEL_FILES).sort()).toEqual(filesIn('assets/registry/models'));
  expect(Object.keys(SOUND_FILES).sort()).toEqual(filesIn('assets/registry/sounds'));
  // `registrySources` leaves out entries without a bundled model, so equal counts mean that none
  // lacks its file.
  expect([REGISTRY.length, registrySources().length]).toEqual([6, 6]);
  expect(registryByKey('tank_02')).toMatchObject({ halfW: 0.6507, markZ: 0.05, sounds: undefined });
  expect([registryByKey(''), registryByKey('ufo'), registrySrc('ufo')]).toEqual([undefined, undefined, undefined]);
});

test('an invalid entry is dropped, and a sparse one gets the defaults', () => {
  const hut = { key: 'hut', name: 'Hut', category: 'structure', family: 'prop', glb: 'models/hut.glb' };
  // Only the last one is valid: `vehicle` is a category but no family. Optional fields without a
  // default come out undefined, which `toEqual` ignores.
  expect(readManifest([null, { ...hut, key: '' }, { ...hut, family: 'vehicle' }, hut])).toEqual([
    { ...hut, scale: 1, yaw: 0, anchorY: 0, markZ: 0.05, height: 2, clips: [] },
  ]);
  expect(readManifest({ hut })).toEqual([]);
});
