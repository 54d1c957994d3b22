import { spawnSync } from 'node:child_process';
import { buildWeb } from './buildWeb';

// Builds the app once and drives it in a browser. Arguments go on to Playwright: `npm run e2e -- account`.
async function main(): Promise<void> {
  await buildWeb();
  const { status } = spawnSync('npx', ['playwright', 'test', ...process.argv.slice(2)], { stdio: 'inherit' });
  process.exit(status ?? 1);
}

main();
