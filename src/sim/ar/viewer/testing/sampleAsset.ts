/*
 * Builds a minimal asset for tests, in which the given fields replace the defaults.
 */
import type { ArAsset } from '#/sim/registry/arAssets';

export const sampleAsset = (fields: Partial<ArAsset> = {}): ArAsset => ({
  key: 'crate',
  name: 'Crate',
  model_url: 'https://models.example/crate.glb',
  animations: 0,
  clips: [],
  stories: [],
  ...fields,
});
