/*
 * Reads the command line and two environment variables, starts the server with them and prints its
 * address and the sample sign-ins. Whatever throws on the way, from an unknown option to a taken
 * port, ends in the one catch at the bottom, which prints a message and sets exit code 1.
 */
import { parseArgs } from 'node:util';
import { startServer } from './server';

const USAGE = `Starts the local app server with sample data.

  --port NUMBER      port on 127.0.0.1 (8787)
  --data FOLDER      keep the data there, for example .data/server; else they are gone at the end
  --test-controls    let tests ask for failures and read codes over HTTP
  --help             this text

Environment:
  SAMPLE_PASSWORD     password of the sample accounts, else a new one each time
  GOOGLE_TEST_TOKEN   the one ID token that Google sign-in accepts, else none`;

async function main() {
  const { values } = parseArgs({
    options: {
      port: { type: 'string', default: '8787' },
      data: { type: 'string' },
      'test-controls': { type: 'boolean', default: false },
      help: { type: 'boolean', default: false },
    },
  });
  if (values.help) return console.log(USAGE);
  const port = Number(values.port);
  // Text that is no number becomes NaN and fails isInteger; 0 passes.
  if (!Number.isInteger(port) || port < 0 || port > 65535) throw new Error(`${values.port} is not a port.`);

  const server = await startServer({
    port,
    dataDir: values.data,
    log: console.log,
    samplePassword: process.env.SAMPLE_PASSWORD || undefined,
    googleTestToken: process.env.GOOGLE_TEST_TOKEN || undefined,
    testControls: values['test-controls'],
  });
  // Everything in samples but the password is taken for an email, so another field there would be
  // printed as an account.
  const { password, ...emails } = server.samples;
  console.log(`Local app server with sample data: ${server.url}`);
  console.log(`Sign in as ${Object.values(emails).join(', ')} with the password ${password}`);
}

main().catch((error: NodeJS.ErrnoException) => {
  console.error(error.code === 'EADDRINUSE' ? 'That port is taken. Choose another with --port.' : error.message);
  process.exitCode = 1;
});
