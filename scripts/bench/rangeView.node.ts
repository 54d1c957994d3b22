/** What the range costs in Chromium with ten animated figures and ten pines, and what its visits leave behind. */
import { chromium, type Page } from '@playwright/test';
import { passNotices } from '../../e2e/app';
import { countLeftovers, leftovers } from '../../e2e/leftovers';
import { closeRange, figures, openRange, shownKinds, skipPixels } from '../../e2e/range';
import { buildWeb, WEB_DIR } from '../buildWeb';
import { findChromium } from '../chromium';
import { serveSite } from '../serve';
import { report } from './timing';

/**
 * The least number of frames in a measured round. The page is polled, so a round usually runs
 * over.
 */
const STRETCH_FRAMES = 120;

/** A software GL would get only every fourth frame drawn. */
const PASS_FOR_A_GPU = `{
  const gl = WebGL2RenderingContext.prototype;
  const { getExtension } = gl;
  gl.getExtension = function (name) {
    return name === 'WEBGL_debug_renderer_info' ? null : getExtension.call(this, name);
  };
}`;

/**
 * Runs as text inside the page, where `halvorex` is a global. `ten` spreads the items sideways
 * from -4.5 to 4.5.
 */
const FULL_FIELD = `{
  const ten = (make) => Array.from({ length: 10 }, (_, i) => ({ id: 1000 + i, lateral: i - 4.5, base: 0, ...make(i) }));
  const { range } = halvorex;
  range.targetsStore.set(ten((i) => ({ kind: i % 2 ? 'soldier' : 'zombie', dist: 22 + i })));
  range.challengePropsStore.set(ten((i) => ({ kind: 'pine', dist: 40 + i })));
  range.setWind({ enabled: true, speedMps: 5 });
}`;

async function metric(page: Page) {
  const browser = await page.context().newCDPSession(page);
  // The thread's own time, which other programs on the machine don't add to.
  await browser.send('Performance.enable', { timeDomain: 'threadTicks' });
  // An unknown metric becomes NaN, not 0, so that it can't pass for a good result.
  return async (wanted: string) => {
    const { metrics } = await browser.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === wanted)?.value ?? Number.NaN;
  };
}

async function fullField(page: Page): Promise<void> {
  await openRange(page);
  await page.evaluate(FULL_FIELD);
  // Loading would distort the times, so measuring waits until more than 20 models are shown.
  while ((await shownKinds(page)).filter((kind) => kind === 'model').length <= 20) await page.waitForTimeout(200);
  const read = await metric(page);
  const now = async () => ({ seconds: await read('ScriptDuration'), pictures: (await figures(page)).pictures });
  const times: number[] = [];
  for (let round = 0; round < 4; round++) {
    const start = await now();
    // The `null` is the unused argument for the page; the options have to come third.
    await page.waitForFunction(`halvorex.arFigures.pictures > ${start.pictures + STRETCH_FRAMES}`, null, {
      polling: 250,
    });
    const end = await now();
    // Divides by the frames really drawn, not by `STRETCH_FRAMES`: 0.3 s of script over 125 frames
    // is 2.4 ms each.
    times.push((1000 * (end.seconds - start.seconds)) / (end.pictures - start.pictures));
  }
  report('draw calls', `${(await figures(page)).drawCalls} (at most 100)`);
  // The quickest of the four rounds is the one least disturbed by other work.
  report('script a frame, React included', `${Math.min(...times).toFixed(2)} ms (at most 4)`);
  await closeRange(page);
}

/**
 * Opens and closes the range ten times and reports the first and last visit: what stays level
 * between them is not piling up.
 */
async function visits(page: Page): Promise<void> {
  const read = await metric(page);
  for (let visit = 1; visit <= 10; visit++) {
    await openRange(page);
    await page.waitForTimeout(1500);
    // Has to be read before closing, since it describes the open range.
    const { geometries, textures, programs } = await figures(page);
    await closeRange(page);
    if (visit !== 1 && visit !== 10) continue;
    // Gives whatever ends late time to go before the leftovers are counted.
    await page.waitForTimeout(2000);
    const { timers, frameRequests, glContexts } = await leftovers(page);
    // It creeps up by the code that the browser compiles as functions get hot. A heap snapshot tells that from objects.
    const heap = `${((await read('JSHeapUsedSize')) / 1e6).toFixed(1)} MB`;
    report(`visit ${visit}, while open`, `${geometries} geometries, ${textures} textures, ${programs} programs`);
    report(`visit ${visit}, afterwards`, `${heap}, ${timers + frameRequests} timers, ${glContexts} GL contexts`);
  }
}

async function main(): Promise<void> {
  // Any non-empty `NO_BUILD` measures what already lies in `WEB_DIR`.
  if (!process.env.NO_BUILD) await buildWeb();
  const site = await serveSite(WEB_DIR, 0, () => null);
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage({ viewport: { width: 360, height: 780 }, locale: 'en-GB' });
    // Init scripts affect only later page loads, so this has to come before `goto`.
    await page.addInitScript(PASS_FOR_A_GPU);
    await skipPixels(page);
    await countLeftovers(page);
    await page.goto(site.url);
    await passNotices(page);
    // Comes first, so the range has been opened once before visit 1 and one-time loading doesn't
    // look like growth.
    await fullField(page);
    await visits(page);
  } finally {
    // Runs after a failure too; a browser or server left open could keep the process from ending.
    await browser.close();
    await site.close();
  }
}

void main();
