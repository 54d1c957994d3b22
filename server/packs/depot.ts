/** The sample pack: a level placed by hand, a patrol, and a figure that the app itself lacks. */
import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { strToU8, zipSync } from 'fflate';

export const DEPOT = { id: 'depot', name: 'The Depot', version: '1.0' };

/**
 * The key ties the figure in the manifest to the targets that use it; glb is both the path that
 * the manifest gives and the name of the file in the zip.
 */
const GUARD = { key: 'depot_guard', glb: 'models/depot_guard.glb' };
const guard = { kind: 'registry', registryKey: GUARD.key };

const common = { tier: 'easy', type: 'soldier', spreadDeg: 15, sizeScale: 1 };

/**
 * Five targets are placed one by one, at 12 to 20 m, which is the span from distMin to distMax.
 * The props stand behind them, the nearest at 27 m. Four targets use the pack's own guard, one the
 * kind soldier.
 */
const gate = {
  ...common,
  id: 'depot-gate',
  order: 1,
  distMin: 12,
  distMax: 20,
  motion: [],
  windMaxKmh: 0,
  format: { mode: 'standard', shots: 5 },
  stars: [2, 4, 5],
  props: [
    { kind: 'truck', dist: 27, lateral: -5 },
    { kind: 'tower', dist: 30, lateral: 7 },
    { kind: 'pine', dist: 34, lateral: -11 },
  ],
  placed: [
    { ...guard, dist: 12, lateral: 0 },
    { ...guard, dist: 16, lateral: -3, behavior: 'sentinel', spanM: 3 },
    {
      ...guard,
      dist: 15,
      lateral: 2.5,
      behavior: 'choreo',
      choreo: {
        loop: true,
        steps: [
          { kind: 'hold', clip: 'salute', ms: 2500 },
          { kind: 'hold', clip: 'reload', ms: 3000 },
        ],
      },
    },
    { kind: 'soldier', dist: 20, lateral: 1.5, behavior: 'approach' },
    { ...guard, dist: 18, lateral: -1 },
  ],
};

/**
 * No target is placed by hand here; the level gives patrolCount and patrolHalf instead. The yard
 * at 46 m reaches forward to 24 m, 2 m behind distMax.
 */
const fence = {
  ...common,
  id: 'depot-fence',
  order: 2,
  distMin: 16,
  distMax: 22,
  motion: [{ kind: 'slideX', rate: 1.3 }],
  windMaxKmh: 6,
  format: { mode: 'standard', shots: 8 },
  stars: [3, 5, 8],
  patrolCount: 2,
  patrolHalf: 4,
  // The yard reaches 22 m toward the shooter, and has to end behind the patrol.
  props: [{ kind: 'containers', dist: 46, lateral: 0 }],
};

/**
 * Builds the zip in memory. The SHA-1 in the manifest is taken from the same bytes that go into
 * the archive, so the two agree even when the model file is replaced between builds. A missing
 * model file makes the call throw.
 */
export function depotArchive(): Buffer {
  const model = readFileSync(join(__dirname, '../../assets/server/depot_guard.glb'));
  const manifest = {
    manifest_version: 1,
    app: 'halvorex-content-pack',
    ...DEPOT,
    category: 'scenarios',
    models: [
      {
        ...GUARD,
        sha1: createHash('sha1').update(model).digest('hex'),
        idleClip: 'idle',
        clips: 'idle walk run turn reload salute hit_head hit_chest hit_groin hit_leg_l hit_leg_r death'.split(' '),
      },
    ],
    sounds: [],
    levels: [gate, fence],
  };
  return Buffer.from(zipSync({ 'manifest.json': strToU8(JSON.stringify(manifest)), [GUARD.glb]: model }));
}
