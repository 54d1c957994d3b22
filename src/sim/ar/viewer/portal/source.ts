/*
 * Finds the wormhole's model in the catalogue and downloads it for the portal. The store keeps the
 * model's web address, and the hook looks up the latest local file for it, so a later download of
 * the same model reaches the portal too.
 */
import { logError } from '#/core/diagnostics/log';
import { createStore } from '#/core/store';
import { downloadModel, useLocalModel } from '#/sim/ar/viewer/modelFiles';
import { arAssets } from '#/sim/registry/arAssets';

const PORTAL_ASSET_KEY = 'wormhole_concept';

const downloadedFrom = createStore<string | null>(null);
let downloading = false;

export const usePortalSrc = () => useLocalModel(downloadedFrom.use());

/** Fetches the wormhole's model once in a run. After a failure the next call tries again. */
export async function resolvePortalSource(): Promise<void> {
  if (downloadedFrom.get() || downloading) return;
  // Set before the first await, so a second call can't start another download meanwhile.
  downloading = true;
  try {
    const asset = (await arAssets()).find(({ key }) => key === PORTAL_ASSET_KEY);
    if (!asset) throw new Error(`catalogue has no '${PORTAL_ASSET_KEY}' asset`);
    await downloadModel(asset.model_url);
    downloadedFrom.set(asset.model_url);
  } catch (error) {
    logError('artest.portal', error);
  } finally {
    downloading = false;
  }
}
