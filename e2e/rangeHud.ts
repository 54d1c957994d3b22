import type { Locator, Page } from '@playwright/test';
import { button } from './app';
import { stage } from './range';
import { withRegistryFile } from './registryFile';

export const control = (page: Page, name: string | RegExp) => stage(page).getByRole('button', { name, exact: true });
export const toggle = (page: Page, name: string) => stage(page).getByRole('switch', { name });

export async function tapAll(page: Page, ...names: (string | RegExp)[]): Promise<void> {
  for (const name of names) await control(page, name).tap();
}

export async function closeDrawer(page: Page): Promise<void> {
  const drawer = page.getByTestId('drawer');
  await drawer.getByRole('button', { name: 'Close' }).click();
  await drawer.waitFor({ state: 'hidden' });
}

const zeroAt = (distM: number, elevClicks: number, fps: number) => ({
  distM,
  elevClicks,
  windageClicks: 0,
  fps,
  hopPct: 55,
  bbMassG: 0.3,
  heightCm: 4,
  calibratedAt: '2026-12-01T10:00:00.000Z',
});

/** Makes the first replica the "Nordwind DMR", with a scope that is zeroed at 30 m and, with an older spring, at 40 m. */
export async function ownScopedReplica(page: Page): Promise<void> {
  const setup = { fps: 380, bbMassG: 0.3, hopPct: 55 };
  const sight = { heightCm: 4, unit: 'mrad', clickValue: 0.1, zeros: [zeroAt(30, 20, 380), zeroAt(40, 45, 360)] };
  await button(page, 'Unnamed marker').waitFor();
  await withRegistryFile(page, (db) =>
    db.run("UPDATE marcadora SET name = 'Nordwind DMR', setup_json = ?, sight_json = ?", [
      JSON.stringify(setup),
      JSON.stringify(sight),
    ]),
  );
}

/** From the home screen to ZERO at the sight's shortest distance, 20 m. */
export async function askToZero(page: Page): Promise<void> {
  for (const name of ['MY EQUIPMENT', 'Nordwind DMR', /^SIGHT/]) await button(page, name).last().click();
  await button(page, /^ZERO/).first().click();
}

export async function centreOf(target: Locator): Promise<{ x: number; y: number }> {
  const box = await target.boundingBox();
  if (!box) throw new Error(`${target} is not on the screen`);
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 };
}

/** Several fingers at once, which Playwright's own touch screen lacks. */
export async function hand(page: Page) {
  const browser = await page.context().newCDPSession(page);
  const fingers = new Map<number, { id: number; x: number; y: number }>();
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints = [...fingers.values()]) =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints });
  let lastId = 0;
  return {
    async touch({ x, y }: { x: number; y: number }) {
      const finger = { id: ++lastId, x, y };
      fingers.set(finger.id, finger);
      await send('touchStart');
      return {
        async moveBy(dx: number, dy: number, steps = 4) {
          for (let step = 0; step < steps; step++) {
            finger.x += dx / steps;
            finger.y += dy / steps;
            await send('touchMove');
          }
        },
        async lift() {
          fingers.delete(finger.id);
          await send('touchEnd', [finger]);
        },
      };
    },
  };
}
