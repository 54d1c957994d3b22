import { spawnSync } from 'node:child_process';
import { buildWeb } from './buildWeb';
import { findChromium } from './chromium';

// Builds the app once and drives it in a browser. Arguments go on to Playwright: `npm run e2e -- account`.
async function main(): Promise<void> {
  const CHROMIUM_PATH = findChromium();
  await buildWeb();
  const { status } = spawnSync('npx', ['playwright', 'test', ...process.argv.slice(2)], {
    stdio: 'inherit',
    env: { ...process.env, CHROMIUM_PATH },
  });
  process.exit(status ?? 1);
}

main();
