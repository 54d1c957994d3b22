import { randomBytes } from 'node:crypto';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { openAccounts } from './account/accounts';
import { openProfiles } from './account/profile';
import { signInRoutes } from './account/signIn';
import { type AppSettings, defaultConfig, settingsRoutes } from './appSettings';
import { catalogueFiles, catalogueRoutes } from './catalogue/catalogue';
import { accessoryFiles, accessoryRoutes } from './equipment/accessories';
import { transferRoutes } from './equipment/transfers';
import { commandRoutes } from './games/command';
import { gameFiles } from './games/files';
import { openGames } from './games/games';
import { API_PATH, createApp, type Routes } from './http/app';
import { createFaults, type Fault } from './http/faults';
import { normalEmail } from './http/input';
import { openNotifications } from './notifications/inbox';
import { newsRoutes } from './notifications/news';
import { packRoutes } from './packs/packs';
import { regulationRoutes } from './regulations';
import { type ErrorBatch, openReports } from './reports';
import { addSamples, SAMPLE_EMAILS } from './samples';
import { openStore } from './store';
import { testControlRoutes } from './testControls';
import { viewerFiles } from './viewer/viewer';
import { weatherRoutes } from './weather';

export interface ServerOptions {
  /** 0 or none: any free port. */
  port?: number;
  /** Keep the data in a file in this folder; without it they are gone when the server stops. */
  dataDir?: string;
  /** Epoch milliseconds; the system's clock unless given. */
  clock?: () => number;
  /** Receives one line per e-mail code, error report and unexpected failure. */
  log?: (line: string) => void;
  /** Password of the sample accounts; a random one unless given. */
  samplePassword?: string;
  /** The one ID token that Google sign-in accepts; without it, none. */
  googleTestToken?: string;
  /** Lets tests ask for failures, and read codes and reports, over HTTP. */
  testControls?: boolean;
}

export interface LocalServer {
  /** The base address for the app's REST client. */
  url: string;
  samples: typeof SAMPLE_EMAILS & { password: string };
  /** What GET /config answers; a test may change it. */
  config: AppSettings;
  reports: ErrorBatch[];
  /** The newest code that was sent to an address. */
  lastCode(email: string): string | null;
  /** Needs the option `testControls`. */
  failNext(fault: Fault): void;
  close(): Promise<void>;
}

export async function startServer(options: ServerOptions = {}): Promise<LocalServer> {
  const { clock = Date.now, log = () => {}, googleTestToken, testControls = false } = options;
  const password = options.samplePassword ?? randomBytes(9).toString('base64url');
  const config = defaultConfig();
  const faults = createFaults();
  const sentCodes = new Map<string, string>();

  const store = openStore(options.dataDir);
  const accounts = openAccounts(store);
  const profiles = openProfiles(store, accounts, clock);
  const games = openGames(store, accounts, clock);
  const notifications = openNotifications(store, accounts, clock);
  const reports = openReports(accounts, clock, log);
  await addSamples({ accounts, games, notifications, password, clock });
  store.save();

  const lastCode = (email: string) => sentCodes.get(normalEmail(email)) ?? null;
  const failNext = (fault: Fault) => {
    if (!testControls) throw new Error('Start the server with the option testControls to ask for failures.');
    faults.add(fault);
  };

  const api: Routes = {
    ...signInRoutes({
      accounts,
      clock,
      log,
      googleTestToken,
      sendCode(email, code, purpose) {
        sentCodes.set(email, code);
        log(`Code for ${email} (${purpose}): ${code}`);
      },
    }),
    ...profiles.api,
    ...settingsRoutes(config),
    ...regulationRoutes,
    ...packRoutes,
    ...catalogueRoutes,
    ...transferRoutes(store, accounts, clock),
    ...accessoryRoutes(accounts),
    ...weatherRoutes(accounts, clock),
    ...reports.routes,
    ...games.routes,
    ...commandRoutes({ store, accounts, games, notifications, clock }),
    ...notifications.routes,
    ...newsRoutes(accounts, clock()),
    ...(testControls && testControlRoutes({ lastCode, failNext, reports: reports.batches })),
  };
  const files = { ...profiles.files, ...accessoryFiles, ...catalogueFiles, ...gameFiles, ...viewerFiles };

  const server = createServer(createApp({ api, files, faults, log, onChange: store.save }));
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(options.port ?? 0, '127.0.0.1', resolve);
  });

  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}${API_PATH}`,
    samples: { ...SAMPLE_EMAILS, password },
    config,
    reports: reports.batches,
    lastCode,
    failNext,
    close: () =>
      new Promise((resolve, reject) => {
        server.close((error) => (error ? reject(error) : resolve()));
        server.closeAllConnections();
      }),
  };
}
