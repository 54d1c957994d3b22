import { challengeByOrder } from '#/sim/challenges/levels/catalog';
import { levelsOfPack } from '#/sim/challenges/levels/packLevels';
import type { ChallengeDef } from '#/sim/challenges/levels/records';
import type { InstalledPack, PackLevel } from '#/sim/packs/manifest';

export const level = (order: number) => challengeByOrder(order) as ChallengeDef;

/** A sound level as a pack would hold it, with these fields laid over it. */
export const rawLevel = (fields: object = {}): PackLevel => ({
  id: 'own',
  type: 'balloon',
  order: 1,
  tier: 'easy',
  distMin: 20,
  distMax: 20,
  spreadDeg: 10,
  motion: [],
  windMaxKmh: 0,
  format: { mode: 'standard', shots: 10 },
  stars: [2, 4, 6],
  ...fields,
});

export const packOf = (id: string, ...levels: PackLevel[]): InstalledPack => ({
  id,
  version: '1',
  installedAt: 0,
  dir: `packs/${id}`,
  manifest: {
    manifest_version: 1,
    app: 'halvorex-content-pack',
    id,
    name: id,
    version: '1',
    category: 'test',
    models: [],
    sounds: [],
    levels,
  },
});

export const packLevel = (fields: object): ChallengeDef => levelsOfPack(packOf('pack', rawLevel(fields)))[0];
