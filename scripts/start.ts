import { startServer } from '../server/server';
import { buildWeb, WEB_DIR } from './buildWeb';
import { serveSite } from './serve';

async function main(): Promise<void> {
  console.log('Building the app (a quarter of a minute)…');
  await buildWeb();
  const appServer = await startServer({ log: console.log });
  const site = await serveSite(WEB_DIR, Number(process.env.PORT ?? 8080), () => appServer.url);
  const { player, organizer, secondPlayer, password } = appServer.samples;
  console.log(`
  Halvorex is open at ${site.url}
  To try the online screens, sign in as ${player} with the password ${password}
  With the same password, ${organizer} runs a live game, and ${secondPlayer} plays in it.
  Groups meet on a local relay: open the address in a private window too, to be a second player.
  Codes that the server would e-mail appear below.
`);
}

main().catch((error) => {
  console.error(error.code === 'EADDRINUSE' ? 'The address is taken: choose another with PORT=8081 npm start.' : error);
  process.exit(1);
});
