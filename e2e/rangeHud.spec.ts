import type { Page } from '@playwright/test';
import { button, expect, test } from './app';
import { aimAt, fire, openRange, rangeReady, simState, stage } from './range';
import { askToZero, centreOf, closeDrawer, control, hand, ownScopedReplica, tapAll, toggle } from './rangeHud';

// Without a graphics card every picture of the range is drawn by the processor.
test.describe.configure({ timeout: 240_000 });

const back = (page: Page) => page.keyboard.press('Escape');
const pose = async <Of extends 'walker' | 'drone'>(page: Page, of: Of) => (await simState(page))[of];

test('a replica brings its flight and its scope, and ZERO on its sight ends in a stored zero', async ({ app }) => {
  await ownScopedReplica(app);
  await openRange(app);
  await tapAll(app, 'TARGETS', 'Clear', 'Close');
  const own = await fire(app);
  await expect(control(app, 'MIRA')).toBeHidden();

  await tapAll(app, /^CUSTOM/);
  await app.getByRole('radio', { name: 'Nordwind DMR' }).tap();
  const replicas = await fire(app);
  expect(replicas).toMatchObject({ fps: 380, hop: 55, bb: 0.3 });
  expect(replicas.carry).toBeGreaterThan(own.carry + 5);

  await tapAll(app, 'SETTINGS');
  await expect(control(app, 'Velocity +')).toBeDisabled();
  await closeDrawer(app);

  await tapAll(app, 'MIRA', '× +');
  await expect(stage(app)).toContainText('4×');
  await expect(control(app, '× +')).toBeDisabled();
  await expect(stage(app)).toContainText('+20 clk+2 MRAD');
  await app.getByRole('radio', { name: '40m STALE' }).tap();
  await tapAll(app, 'ELEV −', 'WIND +');
  await expect(stage(app)).toContainText('+44 clk+4.4 MRADWIND+1 clk');
  expect((await fire(app)).boreAzAdd).toBeCloseTo(0.0057, 4);
  // In a wide window the app is a column, and the reticle keeps to its middle.
  await app.setViewportSize({ width: 1000, height: 700 });
  await expect(app.getByTestId('scope').locator('circle').last()).toHaveAttribute('cx', '240');
  await app.setViewportSize({ width: 360, height: 780 });
  await back(app);
  await expect(app.getByTestId('scope')).toBeHidden();
  await tapAll(app, 'EXIT');
  await expect(stage(app)).toBeHidden();

  await askToZero(app);
  await rangeReady(app);
  await expect(stage(app)).toContainText('ZEROED ✓');
  await tapAll(app, 'ELEV +', 'ELEV +', 'ELEV +');
  await expect(stage(app)).toContainText(/ELEV ↑0\.[5-7] cm/);
  await tapAll(app, 'AUTO');
  await expect(stage(app)).toContainText('ZEROED ✓');
  await aimAt(app, 0, -0.5);
  expect((await fire(app)).hit).toMatchObject({ dist: 20 });
  await tapAll(app, '✕ CLEAR', 'RESET', 'ELEV −');
  expect((await simState(app)).marks).toBe(0);
  const [, clicks] = (await stage(app).innerText()).match(/(\S+) clk/) ?? [];
  await tapAll(app, 'SAVE');
  await expect(stage(app)).toBeHidden();
  await expect(app.getByText(`ELEV ${clicks} ·`)).toBeVisible();

  await button(app, 'RE-ZERO').first().tap();
  await expect(stage(app)).toContainText(`${clicks} clk`);
  await back(app);
  await expect(stage(app)).toBeHidden();
  await expect(button(app, 'RE-ZERO')).toHaveCount(3);
});

test('one thumb aims while the other fires, and two walk and fly', async ({ app }) => {
  await openRange(app);
  const { touch } = await hand(app);

  const aiming = await touch({ x: 120, y: 400 });
  await aiming.moveBy(-40, 0);
  await (await touch(await centreOf(app.getByTestId('fire')))).lift();
  await expect.poll(async () => (await simState(app)).lastShot?.n).toBe(1);
  const { fwd } = (await simState(app)).aim;
  await aiming.moveBy(-60, 0);
  await aiming.lift();
  await expect.poll(async () => (await simState(app)).aim.fwd[0]).toBeGreaterThan(fwd[0] + 0.05);
  await app.getByTestId('fire').press(' ');

  await tapAll(app, 'WALK');
  await expect(stage(app)).toContainText('WALK · 2 Shots');
  const left = await touch(await centreOf(app.getByTestId('move-stick')));
  const right = await touch(await centreOf(app.getByTestId('look-pad')));
  await right.moveBy(0, 8);
  await left.moveBy(0, -60);
  await expect.poll(async () => (await pose(app, 'walker')).oz).toBeLessThan(-1);
  await left.lift();
  const halt = await pose(app, 'walker');
  await expect.poll(async () => (await pose(app, 'walker')).opitch).toBeLessThan(halt.opitch - 1);
  expect((await pose(app, 'walker')).oz).toBe(halt.oz);
  await right.lift();

  await tapAll(app, 'DRONE');
  const lifting = await touch({ x: 100, y: 500 });
  await lifting.moveBy(0, -10, 1);
  await lifting.moveBy(0, -100);
  await lifting.lift();
  await expect.poll(async () => (await pose(app, 'drone')).alt).toBeGreaterThan(18);
  // Without sensors it looks down by itself.
  await expect.poll(async () => (await simState(app)).aim.fwd[1]).toBeLessThan(-0.6);

  const stick = await centreOf(app.getByTestId('move-stick'));
  await app.mouse.move(stick.x, stick.y);
  await app.mouse.down();
  await app.mouse.move(stick.x + 60, stick.y, { steps: 3 });
  await expect.poll(async () => (await pose(app, 'drone')).ox).toBeGreaterThan(2);
  await app.mouse.up();
  // A busy machine may leave too long between the two clicks.
  await expect(async () => {
    await app.mouse.dblclick(100, 400);
    expect(await pose(app, 'drone')).toEqual({ ox: 0, oz: 0, oyaw: 0, alt: 14 });
  }).toPass();

  await back(app);
  await expect.poll(async () => (await simState(app)).aim.fwd[1]).toBeCloseTo(0);
  await tapAll(app, 'SETTINGS');
  await back(app);
  await expect(app.getByTestId('drawer')).toBeHidden();
  await expect(app.getByTestId('fire')).toBeVisible();
  await back(app);
  await expect(stage(app)).toBeHidden();
  await expect(app.getByRole('tab', { name: 'BASE' })).toBeVisible();
});

test('targets, the shot log, the drawer and the place of the marker are set by hand', async ({ app }) => {
  await openRange(app);
  await tapAll(app, 'TARGETS');
  await app.getByRole('tab', { name: 'PATTERN' }).tap();
  await tapAll(app, /^Balloon ladder/);
  expect((await simState(app)).targets[0].kind).toBe('balloon');
  await tapAll(app, 'TARGETS', 'Clear', 'Side +', 'ADD', 'Side −', 'Dist −', 'ADD', '✕ RANGE · 25m', 'Close');
  expect((await simState(app)).targets).toMatchObject([{ kind: 'range', dist: 24, lateral: 0 }]);

  await aimAt(app, 0, -1);
  await fire(app);
  await tapAll(app, 'Shots');
  await expect(stage(app)).toContainText(/MAG 14\/15#1 E.* 330\/0% 0\.20g 24m/);
  await tapAll(app, 'clear');
  await expect(control(app, 'Shots')).toBeHidden();

  await tapAll(app, 'SETTINGS', 'Velocity +', 'Hop-Up +', 'BB Weight +', 'Sight zero −', 'Shot height −');
  expect((await simState(app)).cal).toMatchObject({ fps: 331, hop: 1, bb: 0.23, zeroM: 25 });
  await tapAll(app, 'MARKER · BALLISTICS', 'WIND · OFF');
  await expect(toggle(app, 'Live weather')).toBeDisabled();
  await toggle(app, 'Enable wind').tap();
  await tapAll(app, 'Wind speed +', 'Wind from −', 'Wind from −', 'Wind from −', 'Wind from −', 'Real orientation');
  await expect(stage(app)).toContainText('Compass unavailable');
  await tapAll(app, 'WIND', 'DISPLAY');
  await toggle(app, 'Hide marker').tap();

  const drawer = app.getByTestId('drawer');
  await app.touchscreen.tap(180, 20);
  const finger = await (await hand(app)).touch(await centreOf(toggle(app, 'Shot level')));
  await finger.moveBy(0, 170, 10);
  await finger.lift();
  await expect(drawer).toBeHidden();
  // A drag does not flip the switch that it began on.
  await expect(app.getByTestId('cant')).toBeVisible();
  await expect(app.getByTestId('shot-origin')).toBeVisible();
  await expect(stage(app)).toContainText('→ 1 km/h');

  await control(app, 'SETTINGS').click();
  // A row that is still on its way up would be scrolled to, and be elsewhere a moment later.
  await expect(drawer).toHaveCSS('transform', 'matrix(1, 0, 0, 1, 0, 0)');
  await toggle(app, 'Shot level').hover();
  await app.mouse.down();
  await app.mouse.move(180, 775, { steps: 10 });
  await app.mouse.up();
  await expect(drawer).toBeHidden();
  await expect(app.getByTestId('cant')).toBeVisible();

  await tapAll(app, 'SETTINGS', 'MARKER · BALLISTICS', 'Position', 'MOVE →', 'MOVE ↑', 'SIZE +', /ADVANCED/);
  await expect(app.getByTestId('fire')).toBeHidden();
  await tapAll(app, 'TILT +', 'ROTATE −', 'RELOAD', 'DONE');
  const placed = { px: -0.025, py: -0.175, s: 0.689, rx: -8, ry: 183 };
  expect((await simState(app)).placement).toEqual(placed);

  await app.reload();
  await openRange(app);
  expect(await simState(app)).toMatchObject({ placement: placed, cal: { fps: 331 } });
  await expect(stage(app)).toContainText('→ 1 km/h');
});
