import { logError } from '#/core/diagnostics/log';
import { createStore } from '#/core/store';
import type { ArSource } from '#/platform/ar/contract';
import { downloadModel } from '#/sim/ar/viewer/modelFiles';
import { arAssets } from '#/sim/registry/arAssets';

const PORTAL_ASSET_KEY = 'wormhole_concept';

const source = createStore<ArSource | null>(null);
let downloading = false;

export const usePortalSrc = source.use;

/** Fetches the wormhole's model once in a run. After a failure the next call tries again. */
export async function resolvePortalSource(): Promise<void> {
  if (source.get() || downloading) return;
  downloading = true;
  try {
    const asset = (await arAssets()).find(({ key }) => key === PORTAL_ASSET_KEY);
    if (!asset) throw new Error(`catalogue has no '${PORTAL_ASSET_KEY}' asset`);
    source.set(await downloadModel(asset.model_url));
  } catch (error) {
    logError('artest.portal', error);
  } finally {
    downloading = false;
  }
}
