/*
 * Runs the stage's drawing and measuring code in a Chromium page and hands back functions that
 * call it from Node. `openStage` launches the browser, answers the page's requests from disk, then
 * injects the bundled script. The caller must call `close` when finished, or the browser stays
 * open.
 */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { chromium } from '@playwright/test';
import { build } from 'esbuild';
import { findChromium } from '../../../chromium';
import { ASSETS } from '../groups';
import type { Stage } from './shot';

const ORIGIN = 'http://localhost';

async function stageScript(): Promise<string> {
  const entry = fileURLToPath(new URL('stage.ts', import.meta.url));
  // With `write: false` the bundle stays in memory, and the single entry point makes it the first
  // output.
  const { outputFiles } = await build({ entryPoints: [entry], bundle: true, write: false });
  return outputFiles[0].text;
}

/** The stage in a browser of its own, with `assets/` as its site. No server runs: the requests are answered here. */
export async function openStage(): Promise<Stage & { close(): Promise<void> }> {
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: ['--use-angle=swiftshader', '--enable-unsafe-swiftshader'],
  });
  const page = await browser.newPage();
  page.on('pageerror', (error) => console.error(error));
  // Must be in place before `goto`, since nothing else answers at this origin.
  await page.route(`${ORIGIN}/**`, (route) => {
    const { pathname } = new URL(route.request().url());
    if (pathname === '/') return route.fulfill({ contentType: 'text/html', body: '<!doctype html>' });
    const path = join(ASSETS, pathname);
    return route.fulfill(existsSync(path) ? { path } : { status: 404 });
  });
  await page.goto(ORIGIN);
  await page.addScriptTag({ content: await stageScript() });
  // Each callback runs inside the page and can't see variables here, so its argument is passed
  // separately and must be serialisable.
  return {
    shoot: (shot) => page.evaluate((given) => window.stage.shoot(given), shot),
    clipsOf: (file) => page.evaluate((given) => window.stage.clipsOf(given), file),
    measure: (item) => page.evaluate((given) => window.stage.measure(given), item),
    close: () => browser.close(),
  };
}
