import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { type Browser, chromium, type Page } from '@playwright/test';
import { buildWeb, WEB_DIR } from '../scripts/buildWeb';
import { findChromium, LOOPBACK_ONLY } from '../scripts/chromium';
import { serveSite } from '../scripts/serve';
import { startServer } from '../server/server';
import { TABS } from '../src/core/navigation/tabs';
import { TRANSLATIONS } from '../src/i18n/translations';
import { TOOLS } from '../src/tools/toolKeys';
import { button, currentRoute, openRoute, passNotices, routeNames, signIn } from './app';
import { belowTheFold } from './belowTheFold';
import { cutTexts, showIn } from './languages';
import type { Scene, Studio } from './scene';

// Pictures of every route and scene in both themes, and one sheet of them all:
// `npm run screens -- [START_OF_NAME...] [--lang=de,ja] [--whole] [--workers=N] [--no-build]`.
const OUT = 'screens';
type Scheme = 'dark' | 'light';
/** Every page starts at this moment, so that the dates in the pictures stay the same. */
const START = Date.parse('2026-12-26T12:00:00Z');
/** Routes share a page, since a start costs more than a picture. */
const ROUTES_PER_PAGE = 14;
/** On a busy machine, with all pages starting at once. */
const PATIENCE_MS = 60_000;
/** A screen is at rest when two looks in a row are the same, with no loader. One that always moves is taken as it is. */
const REST = { firstLookMs: 1100, nextLookMs: 200, giveUpMs: 5000 };

const { values: options, positionals: wanted } = parseArgs({
  allowPositionals: true,
  options: {
    lang: { type: 'string' },
    whole: { type: 'boolean' },
    workers: { type: 'string' },
    'no-build': { type: 'boolean' },
  },
});
/** In other languages than English there is one theme: only the texts differ. */
const langs = options.lang?.split(',');
const SCHEMES: Scheme[] = langs ? ['dark'] : ['dark', 'light'];
const isWanted = (name: string) => wanted.length === 0 || wanted.some((start) => name.startsWith(start));

// Without a graphics card, plain software drawing is cheaper than an imitated card.
const launch = (flags: string[] = []) =>
  chromium.launch({ executablePath: findChromium(), args: ['--disable-gpu-compositing', ...LOOPBACK_ONLY, ...flags] });

/** Playwright's clock would also take over timers and frames; this moves the date and nothing else. */
const shiftDate = (ms: number) => `{
  const { now } = Date;
  Date.now = () => now() + ${ms};
  Date = new Proxy(Date, {
    construct: (Real, given, target) => Reflect.construct(Real, given.length ? given : [Date.now()], target),
  });
}`;

type Servers = Omit<Studio, 'picture'>;

/** Runs `job` in a fresh app with a server and a browser of its own: pages that share one wait for each other. */
async function inApp<Result>(
  colorScheme: Scheme,
  { from = 'player', context: given, chromiumFlags }: Partial<Scene>,
  job: (page: Page, servers: Servers) => Promise<Result>,
): Promise<Result> {
  const shiftMs = START - Date.now();
  const server = await startServer({ clock: () => Date.now() + shiftMs });
  const site = await serveSite(WEB_DIR, 0, () => server.url);
  const browser = await launch(chromiumFlags);
  const context = await browser.newContext({
    viewport: { width: 360, height: 780 },
    locale: 'en-GB',
    timezoneId: 'UTC',
    // It would copy the whole app into every page's cache.
    serviceWorkers: 'block',
    colorScheme,
    ...given,
  });
  try {
    context.setDefaultTimeout(PATIENCE_MS);
    await context.addInitScript(shiftDate(shiftMs));
    const page = await context.newPage();
    await page.goto(site.url);
    await page.getByRole('button').first().waitFor();
    if (from !== 'firstStart') await passNotices(page);
    if (from === 'player') await signIn(page, server.samples.player, server.samples.password);
    return await job(page, { server, relay: site.relay });
  } finally {
    await browser.close();
    await site.close();
    await server.close();
  }
}

async function atRest(page: Page): Promise<Buffer> {
  // No button stays lit under the mouse.
  await page.mouse.move(0, 0);
  await page.waitForTimeout(REST.firstLookMs);
  const deadline = Date.now() + REST.giveUpMs;
  let last = await page.screenshot();
  while (Date.now() < deadline) {
    await page.waitForTimeout(REST.nextLookMs);
    const next = await page.screenshot();
    if (next.equals(last) && !(await page.getByRole('progressbar').first().isVisible())) break;
    last = next;
  }
  return last;
}

/** Some pictures that one page takes; `take` saves one under its name. */
interface Shoot extends Omit<Scene, 'show'> {
  run(page: Page, servers: Servers, take: (name: string) => Promise<void>): Promise<void>;
}

function sceneShoots(): Shoot[] {
  const folder = join(__dirname, 'scenes');
  return readdirSync(folder)
    .flatMap((file): Scene[] => require(join(folder, file)).scenes)
    .filter(({ name }) => isWanted(name) || wanted.some((start) => start.startsWith(`${name}-`)))
    .map((scene) => ({
      ...scene,
      async run(page, servers, take) {
        await scene.show(page, { ...servers, picture: (step) => take(`${scene.name}-${step}`) });
        await take(scene.name);
      },
    }));
}

interface Route {
  name: string;
  route: string;
  params?: object;
}

async function firstReplica(page: Page): Promise<object | undefined> {
  await openRoute(page, 'Equipment');
  await button(page, /Unnamed marker/).click();
  return (await currentRoute(page))?.params;
}

async function routeShoots(): Promise<Shoot[]> {
  const names = await inApp('dark', { from: 'guest' }, routeNames);
  // A message needs a game and its roster, so a scene shows it.
  const routes = [...TABS, ...names.filter((name) => name !== 'Tabs' && name !== 'RosterBroadcast')]
    .flatMap((route): Route[] =>
      route === 'UtilityTool'
        ? TOOLS.map((tool) => ({ name: `${route}-${tool}`, route, params: { tool } }))
        : [{ name: route, route }],
    )
    .filter(({ name }) => isWanted(name));
  return Array.from({ length: Math.ceil(routes.length / ROUTES_PER_PAGE) }, (_, index) => {
    const share = routes.slice(index * ROUTES_PER_PAGE, (index + 1) * ROUTES_PER_PAGE);
    return {
      name: share.map(({ name }) => name).join(', '),
      async run(page, _servers, take) {
        const replica = await firstReplica(page);
        for (const { name, route, params = replica } of share) {
          await openRoute(page, 'Base');
          await openRoute(page, route, params);
          await take(name);
        }
      },
    };
  });
}

/** Gives the names of the pictures. A shoot that fails costs only its own. */
async function shootIn(scheme: Scheme, shoot: Shoot): Promise<string[]> {
  const taken: string[] = [];
  const save = (name: string, picture: Buffer) => {
    writeFileSync(`${OUT}/${name}.png`, picture, { flag: 'wx' });
    taken.push(name);
  };
  const saveWhole = async (page: Page, name: string, top: Buffer) => {
    save(name, top);
    if (options.whole) await belowTheFold(page, async (nth) => save(`${name}~${nth}`, await page.screenshot()));
  };
  try {
    await inApp(scheme, shoot, (page, servers) =>
      shoot.run(page, servers, async (name) => {
        if (!isWanted(name)) return;
        const english = await atRest(page);
        if (!langs) return saveWhole(page, `${scheme}-${name}`, english);
        // Scenes find their buttons by the English names, so the language changes for the picture alone.
        for (const lang of langs) {
          await showIn(page, lang);
          await saveWhole(page, `${lang}-${name}`, await page.screenshot());
          for (const flaw of await cutTexts(page)) console.log(`${lang}-${name}: ${flaw}`);
        }
        await showIn(page, 'en');
      }),
    );
  } catch (error) {
    console.error(`${shoot.name} (${scheme}) failed: ${error}`);
    process.exitCode = 1;
  }
  return taken;
}

/** The results keep the order of the jobs. */
async function inParallel<Result>(jobs: (() => Promise<Result>)[], workers: number): Promise<Result[]> {
  const results: Result[] = [];
  const queue = jobs.entries();
  const work = async () => {
    for (const [index, job] of queue) results[index] = await job();
  };
  await Promise.all(Array.from({ length: workers }, work));
  return results;
}

async function sheet(browser: Browser, set: string, taken: string[]): Promise<void> {
  const figures = taken
    .filter((name) => name.startsWith(`${set}-`))
    .map((name) => {
      const picture = readFileSync(`${OUT}/${name}.png`).toString('base64');
      return `<figure><img src="data:image/png;base64,${picture}"><figcaption>${name}</figcaption></figure>`;
    });
  const page = await browser.newPage({ viewport: { width: 1980, height: 1000 } });
  await page.setContent(`<style>
    body { display: flex; flex-wrap: wrap; gap: 16px; margin: 16px; background: #666; font: 14px system-ui; color: #fff }
    figure { margin: 0; width: 180px } img { display: block; width: 100% }
  </style>${figures.join('')}`);
  await page.screenshot({ path: `${OUT}/all-${set}.png`, fullPage: true });
}

async function main(): Promise<void> {
  const workers = Number(options.workers ?? availableParallelism());
  if (!Number.isInteger(workers) || workers < 1) throw new Error('--workers takes a whole number from 1 up');
  if (langs?.some((lang) => !(lang in TRANSLATIONS)))
    throw new Error(`--lang takes some of ${Object.keys(TRANSLATIONS)}`);
  if (!options['no-build']) await buildWeb();
  rmSync(OUT, { recursive: true, force: true });
  mkdirSync(OUT);

  const shoots = [...(await routeShoots()), ...sceneShoots()];
  const jobs = shoots.flatMap((shoot) => SCHEMES.map((scheme) => () => shootIn(scheme, shoot)));
  const taken = (await inParallel(jobs, workers)).flat();

  const browser = await launch();
  const sets = langs ?? SCHEMES;
  for (const set of sets) await sheet(browser, set, taken);
  await browser.close();
  console.log(
    `${taken.length} pictures are in ${OUT}/, all of them on ${sets.map((set) => `all-${set}.png`).join(', ')}.`,
  );
}

main();
