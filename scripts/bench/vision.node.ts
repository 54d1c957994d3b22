/** How right and how fast the vision page is in Chromium, on made photos of 2 to 12 MP. `SEED=100` takes others. */
import { chromium, type Page } from '@playwright/test';
import type { ImpactResult, MarkerDetection, Point } from '#/chrono/vision/contract';
import { mean } from '#/chrono/vision/pixels/fit';
import { distance, sidesOf } from '#/chrono/vision/pixels/geometry';
import type { Job } from '#/chrono/vision/protocol';
import { pageHtml } from '../bundlePages';
import { findChromium } from '../chromium';
import { compareImpacts, markerPhoto, RED_HSV, SEARCH, type TargetScene, targetPhoto } from '../samples/photos/photos';
import { percentile, report, reportTimes } from './timing';

const FIRST_SEED = Number(process.env.SEED ?? 0);
const FULL_SIZE = { width: 3000, height: 4000 };

const percent = (part: number, whole: number) => `${((100 * part) / whole).toFixed(1)} %`;
const spread = (values: number[], unit: string) =>
  `median ${percentile(values, 0.5).toFixed(2)} ${unit}   95th percentile ${percentile(values, 0.95).toFixed(2)}   worst ${percentile(values, 1).toFixed(2)}`;

/** Runs the page as a phone's web view does, at a secure address. */
async function openPage(page: Page): Promise<void> {
  await page.route('https://halvorex.app/', (route) => route.fulfill({ contentType: 'text/html', body: '' }));
  await page.goto('https://halvorex.app/');
  const bridge = '<script>ReactNativeWebView = { postMessage: (text) => window.answered?.(text) }</script>';
  await page.setContent(bridge + pageHtml('src/chrono/vision/vision.page.ts'));
}

function run<Result>(page: Page, job: Job): Promise<{ result: Result; ms: number }> {
  return page.evaluate(async (data) => {
    const start = performance.now();
    const answer = await new Promise<string>((answered) => {
      Object.assign(window, { answered });
      document.dispatchEvent(new MessageEvent('message', { data }));
    });
    return { ...JSON.parse(answer), ms: performance.now() - start };
  }, JSON.stringify(job));
}

type MarkerPhoto = Awaited<ReturnType<typeof markerPhoto>>;

async function sight(page: Page, { jpeg, markers: [truth] }: MarkerPhoto) {
  const { result } = await run<MarkerDetection>(page, { kind: 'markers', photo: jpeg.toString('base64') });
  const found = result.markers.find(({ id, corners }) => id === truth.id && distance(corners[0], truth.corners[0]) < 5);
  return { truth: truth.corners, seen: found?.corners, falseIds: result.markers.length - (found ? 1 : 0) };
}

async function markers(page: Page, count: number): Promise<void> {
  const errors: number[] = [];
  let falseIds = 0;
  for (let seed = FIRST_SEED; seed < FIRST_SEED + count; seed++) {
    const sighting = await sight(page, await markerPhoto(seed, { id: seed % 50 }));
    falseIds += sighting.falseIds;
    if (sighting.seen) errors.push(Math.max(...sighting.seen.map((corner, i) => distance(corner, sighting.truth[i]))));
  }
  report('markers of 18 to 290 px', `${percent(errors.length, count)} found, ${falseIds} false in ${count} photos`);
  report('their worst corner', spread(errors, 'px'));
}

async function ranges(page: Page): Promise<void> {
  const distances = [2, 3, 5, 8, 10, 12, 14, 16, 18, 20];
  const side = (corners: Point[]) => mean(sidesOf(corners));
  const errors: number[] = [];
  for (const distanceM of distances) {
    const { truth, seen } = await sight(
      page,
      await markerPhoto(FIRST_SEED + 50 + distanceM, { ...FULL_SIZE, distanceM }),
    );
    if (seen) errors.push(100 * Math.abs(side(seen) / side(truth) - 1));
  }
  report('mean side at 2 to 20 m', `${spread(errors, '%')}   ${distances.length - errors.length} not found`);
}

const impactJob = (jpeg: Buffer, isRed: boolean): Job => {
  const photo = jpeg.toString('base64');
  return isRed ? { kind: 'red', photo, search: SEARCH, hsv: RED_HSV } : { kind: 'auto', photo, search: SEARCH };
};

async function impacts(page: Page, name: string, count: number, scene: TargetScene): Promise<void> {
  const errors: number[] = [];
  let all = 0;
  let phantoms = 0;
  for (let seed = FIRST_SEED; seed < FIRST_SEED + count; seed++) {
    const { jpeg, impacts: truth } = await targetPhoto(seed, scene);
    const { result } = await run<ImpactResult>(page, impactJob(jpeg, scene.marks !== undefined));
    const comparison = compareImpacts(truth, result.impacts);
    errors.push(...comparison.errors);
    all += truth.length;
    phantoms += comparison.phantoms.length;
  }
  const found = all > 0 ? `${percent(errors.length, all)} of ${all} found, ` : '';
  report(name, `${found}${phantoms} phantoms on ${count} sheets`);
  if (all > 0) report('their error', spread(errors, 'mm'));
}

async function times(page: Page): Promise<void> {
  const marker = await markerPhoto(1, { ...FULL_SIZE, distanceM: 20 });
  const { jpeg } = await targetPhoto(1, { ...FULL_SIZE, marks: 'ring' });
  const jobs: Record<string, Job> = {
    marker: { kind: 'markers', photo: marker.jpeg.toString('base64') },
    holes: impactJob(jpeg, false),
    'red marks': impactJob(jpeg, true),
  };
  for (const [name, job] of Object.entries(jobs)) {
    let best = Number.POSITIVE_INFINITY;
    for (let round = 0; round < 4; round++) best = Math.min(best, (await run(page, job)).ms);
    reportTimes(`one photo of 12 MP, ${name}`, [best]);
  }
}

async function main(): Promise<void> {
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage();
    await openPage(page);
    await times(page);
    await markers(page, 40);
    await ranges(page);
    await impacts(page, 'holes', 12, {});
    await impacts(page, 'unshot sheets', 8, { impacts: [] });
    await impacts(page, 'red dots', 8, { marks: 'dot' });
    await impacts(page, 'red pen rings', 8, { marks: 'ring' });
  } finally {
    await browser.close();
  }
}

void main();
