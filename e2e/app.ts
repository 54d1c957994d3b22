import { test as base, expect, type Page } from '@playwright/test';
import { WEB_DIR } from '../scripts/buildWeb';
import { type Site, serveSite } from '../scripts/serve';
import { type LocalServer, startServer } from '../server/server';

interface Stand {
  site: Site;
  server: LocalServer;
  /** From now on the app server gives no answer, as when it is down. */
  unplug(): void;
  plugIn(): void;
}

/** One site with an app server of its own for each test, so that none sees another's data. */
export const test = base.extend<{ stand: Stand; app: Page }>({
  // biome-ignore lint/correctness/noEmptyPattern: Playwright reads the names of the fixtures from it
  stand: async ({}, use) => {
    const server = await startServer({ testControls: true });
    let reachable = true;
    const site = await serveSite(WEB_DIR, 0, () => (reachable ? server.url : null));
    await use({
      site,
      server,
      unplug: () => {
        reachable = false;
      },
      plugIn: () => {
        reachable = true;
      },
    });
    await site.close();
    await server.close();
  },
  /** The app on its home screen, past the notices of a first start. */
  app: async ({ page, stand }, use) => {
    await page.goto(stand.site.url);
    await passNotices(page);
    await use(page);
  },
});

export { expect };

export const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
export const field = (page: Page, name: string) => page.getByRole('textbox', { name });
export const back = (page: Page) => page.getByRole('button', { name: 'BACK', exact: true }).last().click();

export async function passNotices(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Understood' }).click({ timeout: 20_000 });
  await page.getByRole('button', { name: 'Not now' }).click();
  // While it fades, a dialog has no role, but may still take the back key.
  await expect(page.locator('[aria-modal=true]')).toHaveCount(0, { timeout: 20_000 });
  await expect(page.getByRole('tab', { name: 'BASE' })).toBeVisible();
}

interface Driver {
  navigationRef: {
    navigate(name: string, params?: object): void;
    getCurrentRoute(): { name: string; params?: object } | undefined;
    getRootState(): { routeNames: string[] };
  };
}

/** Opens a route by its name, as a tap on a notification does. */
export async function openRoute(page: Page, name: string, params?: object): Promise<void> {
  await page.evaluate(
    ([route, given]) => (window as unknown as { halvorex: Driver }).halvorex.navigationRef.navigate(route, given),
    [name, params] as const,
  );
}

export const currentRoute = (page: Page) =>
  page.evaluate(() => (window as unknown as { halvorex: Driver }).halvorex.navigationRef.getCurrentRoute());

export const routeNames = (page: Page) =>
  page.evaluate(() => (window as unknown as { halvorex: Driver }).halvorex.navigationRef.getRootState().routeNames);

export async function signIn(page: Page, email: string, password: string): Promise<void> {
  await openRoute(page, 'Auth');
  await page.getByLabel('EMAIL').fill(email);
  await page.getByLabel('PASSWORD', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'SIGN IN', exact: true }).click();
  await expect.poll(async () => (await currentRoute(page))?.name, { timeout: 30_000 }).not.toBe('Auth');
}
