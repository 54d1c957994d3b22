import { mkdirSync, readFileSync, rmSync } from 'node:fs';
import { type BrowserContext, chromium, type Page } from '@playwright/test';
import { buildWeb, WEB_DIR } from '../scripts/buildWeb';
import { findChromium } from '../scripts/chromium';
import { serveSite } from '../scripts/serve';
import { startServer } from '../server/server';
import { TABS } from '../src/core/navigation/tabs';
import { TOOLS } from '../src/tools/toolKeys';
import { currentRoute, openRoute, passNotices, routeNames, signIn } from './app';

// Pictures of every route in both themes, and one sheet of them all: `npm run screens`, or `npm run screens -- Equipment`.
const OUT = 'screens';
const SCHEMES = ['dark', 'light'] as const;
/** Long enough for a slide in, a loader and the first chart. */
const SETTLE_MS = 1200;

interface Shot {
  name: string;
  route: string;
  params?: object;
}

async function shots(page: Page): Promise<Shot[]> {
  await openRoute(page, 'Equipment');
  await page.getByRole('button', { name: /Unnamed marker/ }).click();
  const replica = (await currentRoute(page))?.params;
  const routes = (await routeNames(page)).filter((name) => name !== 'Tabs');
  return [
    ...TABS.map((name) => ({ name, route: name })),
    ...routes.flatMap((route) =>
      route === 'UtilityTool'
        ? TOOLS.map((tool) => ({ name: `${route}-${tool}`, route, params: { tool } }))
        : [{ name: route, route, params: replica }],
    ),
  ];
}

async function sheet(context: BrowserContext, file: string, names: string[]): Promise<void> {
  const figures = names.map((name) => {
    const picture = readFileSync(`${OUT}/${name}.png`).toString('base64');
    return `<figure><img src="data:image/png;base64,${picture}"><figcaption>${name}</figcaption></figure>`;
  });
  const page = await context.newPage();
  await page.setViewportSize({ width: 1980, height: 1000 });
  await page.setContent(`<style>
    body { display: flex; flex-wrap: wrap; gap: 16px; margin: 16px; background: #666; font: 14px system-ui; color: #fff }
    figure { margin: 0 } img { display: block; width: 180px }
  </style>${figures.join('')}`);
  await page.screenshot({ path: `${OUT}/${file}.png`, fullPage: true });
  await page.close();
}

async function main(): Promise<void> {
  const wanted = process.argv.slice(2);
  await buildWeb();
  const server = await startServer();
  const site = await serveSite(WEB_DIR, 0, () => server.url);
  const browser = await chromium.launch({ executablePath: findChromium() });
  rmSync(OUT, { recursive: true, force: true });
  mkdirSync(OUT);

  for (const colorScheme of SCHEMES) {
    const context = await browser.newContext({ viewport: { width: 360, height: 780 }, locale: 'en-GB', colorScheme });
    const page = await context.newPage();
    await page.goto(site.url);
    await passNotices(page);
    await signIn(page, server.samples.player, server.samples.password);
    const taken: string[] = [];
    for (const { name, route, params } of await shots(page)) {
      if (wanted.length > 0 && !wanted.some((part) => name.startsWith(part))) continue;
      await openRoute(page, 'Base');
      await openRoute(page, route, params);
      await page.waitForTimeout(SETTLE_MS);
      taken.push(`${colorScheme}-${name}`);
      await page.screenshot({ path: `${OUT}/${colorScheme}-${name}.png` });
    }
    await sheet(context, `all-${colorScheme}`, taken);
    await context.close();
  }

  await browser.close();
  await site.close();
  await server.close();
  console.log(`The pictures are in ${OUT}/, all of them on all-dark.png and all-light.png.`);
}

main();
