import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Routes } from '../http/app';
import { HttpError } from '../http/error';
import { catalogueEntries } from './entries';

/** By the name in the address, the path below `assets/`. */
const FILES = new Map([
  ['depot_guard.glb', 'server/depot_guard.glb'],
  ['flying_eye.glb', 'server/flying_eye.glb'],
  ['wormhole_concept.glb', 'server/wormhole_concept.glb'],
  ['reload.wav', 'shooting-sim/audio/recharge_m4.wav'],
]);

/** Open to guests, as the range is. */
export const catalogueRoutes: Routes = {
  'GET /ar-assets': ({ origin }) => ({ json: { assets: catalogueEntries((name) => `${origin}/ar/${name}`) } }),
};

export const catalogueFiles: Routes = {
  'GET /ar/:name': async ({ params }) => {
    const path = FILES.get(params.name ?? '');
    if (!path) throw new HttpError(404, 'not_found', 'There is no such file.');
    const bytes = await readFile(join(__dirname, '../../assets', path));
    return { file: { bytes, type: path.endsWith('.wav') ? 'audio/wav' : 'model/gltf-binary' } };
  },
};
