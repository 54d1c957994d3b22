import { expect, type Page, test } from '@playwright/test';
import type { LatLonPair, MapMember, PageCall } from '#/grouptrack/map/contract';
import { pageHtml } from '../scripts/bundlePages';

// The map's page by itself, driven as a phone's web view drives it.

const send = (page: Page, ...calls: PageCall[]) =>
  page.evaluate((data) => document.dispatchEvent(new MessageEvent('message', { data })), JSON.stringify(calls));

test.beforeEach(({ page }) => {
  const bridge = '<script>ReactNativeWebView = { postMessage() {} }</script>';
  return page.setContent(pageHtml('src/grouptrack/map/map.page.ts').replace('<body>', `<body>${bridge}`));
});

function member(alias: string, more?: Partial<MapMember>): MapMember {
  return { alias, role: 'member', isSelf: false, stale: false, lat: 40, lon: -4, ...more };
}

test('without a tile, members show with labels that keep clear of each other', async ({ page }) => {
  const labels = page.locator('.member-label');
  const squad = [
    member('Dana', { isSelf: true, role: 'owner', hdg: 0, acc: 12 }),
    member('<b>Wolf</b>', { stale: true }),
    member('', { lat: 39.999 }),
  ];
  await send(page, ['setMembers', squad]);
  await expect(labels).toHaveText(['★ Dana', '<b>Wolf</b>', '—']);
  await expect(page.locator('.member.own .arrow')).toHaveCount(1);
  const [first, second] = await labels.evaluateAll((all) => all.map((one) => one.getBoundingClientRect().bottom));
  expect(first - second).toBe(21);

  // Who is far away neither moves the view nor is drawn, until the view goes there.
  await send(page, ['setMembers', [...squad, member('Scout', { lat: 40.02 })]]);
  await expect(page.locator('.member')).toHaveCount(3);
  await send(page, ['focusOn', 40.02, -4]);
  await expect(labels).toHaveText(['Scout']);

  const crowd = Array.from({ length: 61 }, (_, index) => member(`P${index}`, { lat: 40.02, isSelf: index === 7 }));
  await send(page, ['setMembers', crowd.slice(1)]);
  await expect(labels).toHaveCount(60);
  await send(page, ['setMembers', crowd]);
  await expect(labels).toHaveText(['P7']);
});

test("a peer's absurd accuracy does not stop the others' circles from being drawn", async ({ page }) => {
  const picture = () => page.locator('canvas').evaluate((canvas: HTMLCanvasElement) => canvas.toDataURL());
  await send(page, ['setMembers', [member('Dana', { acc: 30 })]]);
  await page.evaluate(() => new Promise(requestAnimationFrame));
  const before = await picture();
  await send(page, ['setMembers', [member('Dana', { acc: 60 }), member('Liar', { acc: 1e308 })]]);
  await expect.poll(picture).not.toBe(before);
});

test('of two stops close to each other the longer keeps its label, until a zoom makes room for both', async ({
  page,
}) => {
  const stop = (label: string, rank: number, lon: number) => ({ lat: 40, lon, label, rank, color: '#57f08a' });
  const shown = page.locator('.stop-label:visible');
  await send(page, ['setStops', [stop('2:00', 1, -4), stop('7:30', 6, -4.0003)]], ['focusOn', 40, -4]);
  await expect(shown).toHaveText(['7:30', '2:00']);
  await send(page, ['setStops', [stop('2:00', 1, -4), stop('7:30', 6, -4.00005)]]);
  await expect(shown).toHaveText(['7:30']);
});

test("a game's player tells a name when tapped, over a plan that lies where its corners say", async ({ page }) => {
  const url = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20"/>')}`;
  // At zoom 16 on the equator, this is 100 pixels.
  const step = (100 * 360) / 2 ** 24;
  const corners: LatLonPair[] = [
    [step, -step],
    [step, 0],
    [0, 0],
  ];
  const game = { zones: [], positions: [{ user_id: 7, lat: 0, lng: 0, callsign: '', name: 'Ana <3' }], self: 7 };
  await send(page, ['setData', { ...game, field_image: { url, corners } }]);
  const plan = page.locator('.plan img');
  const about = (pixels: number) => expect.closeTo(pixels, -0.5);
  await expect
    .poll(() => plan.boundingBox())
    .toEqual({ x: about(80), y: about(290), width: about(200), height: about(100) });
  const tap = async (x: number, y: number) => {
    // Two taps in quick succession zoom in.
    await page.waitForTimeout(300);
    await page.touchscreen.tap(x, y);
  };
  await tap(180, 390);
  const tip = page.locator('.tip');
  await expect(tip).toHaveText('Ana <3');

  const moved = [{ ...game.positions[0], lng: step / 2 }];
  await send(page, ['setData', { ...game, positions: moved, field_image: { url, corners: corners.slice(1) } }]);
  await expect(plan).toHaveCount(0);
  await expect(tip).toHaveText('Ana <3');
  await tap(180, 200);
  await expect(tip).toHaveCount(0);
  await tap(230, 390);
  await expect(tip).toHaveText('Ana <3');
  await send(page, ['setData', { ...game, positions: [], field_image: null }]);
  await expect(tip).toHaveCount(0);
});

test('a long tip near the edge can be read whole', async ({ page }) => {
  const tip = `${'W'.repeat(24)} ✕ ${'M'.repeat(24)} · 0:45 · 6 m · 14:20`;
  // At the first view's zoom of 15, this is 150 pixels east of its middle.
  await send(page, ['setEncounters', [{ lat: -34.6, lon: -58.38 + (150 * 360) / 2 ** 23, tip }]]);
  await page.touchscreen.tap(330, 390);
  await expect(page.getByText(tip)).toBeInViewport({ ratio: 1 });
});
