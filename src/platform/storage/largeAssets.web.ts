/** The build writes the list, and the service worker answers from the cache. */
export const LARGE_ASSETS = { list: '/large-assets.json', cache: 'large-assets' };

/**
 * Fetches the models, skies and sounds that the first visit left out, also those that are not needed yet, so that all
 * are there without a network. What fails is tried again at the next call.
 */
export async function keepLargeAssets(): Promise<void> {
  try {
    const paths: string[] = await (await fetch(LARGE_ASSETS.list)).json();
    const cache = await caches.open(LARGE_ASSETS.cache);
    // One at a time leaves the line to what the screen is waiting for.
    for (const path of paths) if (!(await cache.match(path))) await cache.add(path);
    for (const kept of await cache.keys()) if (!paths.includes(new URL(kept.url).pathname)) await cache.delete(kept);
  } catch {}
}
