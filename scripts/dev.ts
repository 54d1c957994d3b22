import { spawn } from 'node:child_process';
import { startRelay } from '../server/relay/relay';
import { startServer } from '../server/server';

// The live-reloading form: Expo's development server beside the app server and a relay for groups.
async function main(): Promise<void> {
  const appServer = await startServer({ port: 8090, log: console.log });
  const relay = await startRelay(8091);
  console.log(`Sign in as ${appServer.samples.player} with the password ${appServer.samples.password}`);
  const expo = spawn(
    'npx',
    ['expo', 'start', '--web', '--port', process.env.PORT ?? '8081', ...process.argv.slice(2)],
    {
      stdio: 'inherit',
      env: {
        HALVOREX_API_URL: appServer.url,
        HALVOREX_RELAYS: relay.url,
        ...process.env,
        EXPO_OFFLINE: '1',
        // It would write its own form of tsconfig.json over ours.
        EXPO_NO_TYPESCRIPT_SETUP: '1',
      },
    },
  );
  expo.on('exit', (code) => process.exit(code ?? 0));
}

main();
