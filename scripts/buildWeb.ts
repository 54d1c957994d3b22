import { spawnSync } from 'node:child_process';
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join, sep } from 'node:path';
import { gzipSync } from 'node:zlib';
import { generateSW } from 'workbox-build';
import { LARGE_ASSETS } from '../src/platform/storage/largeAssets.web';
import { APP_SERVER_PATHS, RELAY_PATH } from './serve';

export const WEB_DIR = 'dist/web';

/** The range's models, skies and sounds. Whoever never opens the range never downloads them. */
const RANGE_FILE = /\/assets\/(ar|registry|shooting-sim)\/.+\.\w+$/;

/** Makes the finished app for the browser, with the service worker that opens it without a network. */
export async function buildWeb(): Promise<void> {
  const { status } = spawnSync('npx', ['expo', 'export', '--platform', 'web', '--output-dir', WEB_DIR], {
    stdio: ['ignore', 'ignore', 'inherit'],
    // The page and the server's calls share one address: see serve.ts.
    env: {
      HALVOREX_API_URL: '/v1',
      HALVOREX_RELAYS: RELAY_PATH,
      ...process.env,
      EXPO_OFFLINE: '1',
      EXPO_NO_TELEMETRY: '1',
    },
  });
  if (status !== 0) throw new Error('The app did not bundle');
  const rangeFiles = readdirSync(WEB_DIR, { recursive: true, encoding: 'utf8' })
    .map((name) => name.replaceAll(sep, '/'))
    .filter((name) => RANGE_FILE.test(name));
  writeFileSync(join(WEB_DIR, LARGE_ASSETS.list), JSON.stringify(rangeFiles.map((name) => `/${name}`)));
  await generateSW({
    globDirectory: WEB_DIR,
    globPatterns: ['**/*'],
    globIgnores: ['metadata.json', '**/*.map', ...rangeFiles],
    runtimeCaching: [
      // A player asks for its sound in pieces.
      {
        urlPattern: RANGE_FILE,
        handler: 'CacheFirst',
        options: { cacheName: LARGE_ASSETS.cache, rangeRequests: true },
      },
    ],
    swDest: `${WEB_DIR}/sw.js`,
    maximumFileSizeToCacheInBytes: 50_000_000,
    navigateFallback: '/index.html',
    navigateFallbackDenylist: [APP_SERVER_PATHS],
    // File names carry a hash of their content, except for the page itself.
    dontCacheBustURLsMatching: /\.[0-9a-f]{32}\.|-[0-9a-f]{32}\./,
    inlineWorkboxRuntime: true,
    sourcemap: false,
    clientsClaim: true,
  });
  compress();
}

/** The site serves `NAME.gz` in place of `NAME`. */
function compress(): void {
  for (const name of readdirSync(WEB_DIR, { recursive: true, encoding: 'utf8' })) {
    const file = join(WEB_DIR, name);
    if (/\.(js|css|html|json|wasm|glb)$/.test(name)) writeFileSync(`${file}.gz`, gzipSync(readFileSync(file)));
  }
}

if (require.main === module) buildWeb();
