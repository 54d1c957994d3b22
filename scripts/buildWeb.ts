import { spawnSync } from 'node:child_process';
import { generateSW } from 'workbox-build';
import { APP_SERVER_PATHS } from './serve';

export const WEB_DIR = 'dist/web';

/** Makes the finished app for the browser, with the service worker that opens it without a network. */
export async function buildWeb(): Promise<void> {
  const { status } = spawnSync('npx', ['expo', 'export', '--platform', 'web', '--output-dir', WEB_DIR], {
    stdio: ['ignore', 'ignore', 'inherit'],
    // The page and the server's calls share one address: see serve.ts.
    env: { HALVOREX_API_URL: '/v1', ...process.env, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1' },
  });
  if (status !== 0) throw new Error('The app did not bundle');
  await generateSW({
    globDirectory: WEB_DIR,
    globPatterns: ['**/*'],
    globIgnores: ['metadata.json', '**/*.map'],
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
}

if (require.main === module) buildWeb();
