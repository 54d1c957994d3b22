import { logError } from '#/core/diagnostics/log';
import { cache } from '#/platform/storage/files';
import { envStore } from '#/sim/engine/state';
import { ENV_KEY } from '#/sim/engine/tuning';
import { arAssets } from '#/sim/registry/arAssets';

const PATH = `sim-env-${ENV_KEY}.glb`;

let loading = false;

/** Fetches the model of the field's surroundings. The range works without it. */
export async function loadEnv(): Promise<void> {
  if (loading || envStore.get()) return;
  loading = true;
  try {
    const asset = (await arAssets()).find(({ key }) => key === ENV_KEY);
    if (!asset) throw new Error(`ar_asset ${ENV_KEY} not in catalogue`);
    await cache.download(asset.model_url, PATH);
    envStore.set({ src: { uri: await cache.url(PATH) } });
  } catch (error) {
    logError('sim.env', error);
  } finally {
    loading = false;
  }
}
