import type { Page } from '@playwright/test';
import { button, expect, field, openRoute, signIn, test } from './app';
import { closeDialog } from './chrono';
import { feelGravity, feelNorth } from './sensors';

const shown = (page: Page, text: string) => page.getByText(text, { exact: true }).filter({ visible: true });
/** A result together with its label, as in "ENERGY1.01 J". */
const result = (page: Page, label: string) => shown(page, label).locator('xpath=ancestor-or-self::div[1]/..');

const openHub = (page: Page) => page.getByRole('button', { name: 'UTILITIES' }).click();

async function useTool(page: Page, name: string, look: () => Promise<void>): Promise<void> {
  await page.getByRole('button', { name, exact: true }).click();
  await expect(page.getByRole('heading', { name, exact: true })).toBeVisible();
  await look();
  await page.getByRole('button', { name: 'Back' }).filter({ visible: true }).last().click();
  await expect(page.getByRole('heading', { name: 'UTILITIES' })).toBeVisible();
}

test('every tool opens from the hub and has real answers', async ({ app }) => {
  await openHub(app);
  await useTool(app, 'Energy converter', async () => {
    await expect(result(app, 'VELOCITY')).toContainText('100.6 m/s');
    await app.getByRole('radio', { name: '0.25' }).click();
    await expect(result(app, 'ENERGY')).toContainText('1.26 J');
    await app.getByRole('radio', { name: 'J → FPS' }).click();
    await expect(result(app, 'REQUIRED FPS')).toContainText('295 fps');
  });
  await useTool(app, 'Effective range', async () => {
    await app.getByRole('switch', { name: 'DERIVE FPS BY BB WEIGHT' }).click();
    await app.getByRole('radio', { name: '0.25' }).click();
    await expect(app.getByLabel('VELOCITY (FPS)')).toHaveValue('295');
    await expect(app.getByLabel('VELOCITY (FPS)')).not.toBeEditable();
    await expect(result(app, 'ENERGY')).toContainText('1.01 J');
    await app.getByRole('button', { name: 'See the FPS-vs-weight table' }).click();
    await expect(app.getByRole('dialog')).toContainText('0.40233');
    await app.getByRole('button', { name: 'Close' }).click();
  });
  await useTool(app, 'LiPo battery', async () => {
    await app.getByLabel('C-RATE').fill('2,5');
    await expect(result(app, 'CHARGE TIME (to 100%)')).toContainText('1 h 9 min');
    await expect(result(app, 'MAX (2.5C)')).toContainText('3.25 A');
  });
  await useTool(app, 'Compass', async () => {
    await expect(app.getByText('Compass sensor unavailable on this device.')).toBeVisible();
  });
  await useTool(app, 'ACOUSTIC CHRONO', async () => {
    await closeDialog(app);
    await expect(app.getByText('NOT CALIBRATED')).toBeVisible();
  });
  await openRoute(app, 'UtilityTool', { tool: 'of a later version' });
  await expect(app.getByRole('heading', { name: 'Energy converter' })).toBeVisible();
});

for (const [units, band, effective, fall, target] of [
  ['Metric', '40–50 m', '28 m', '56 m', '25'],
  ['Imperial', '44–55 yd', '30 yd', '61 yd', '27'],
]) {
  test(`distances in ${units} units`, async ({ app }) => {
    await app.getByRole('tab', { name: 'SETTINGS' }).click();
    await app.getByRole('radio', { name: units }).click();
    await app.getByRole('tab', { name: 'BASE' }).click();
    await openHub(app);
    await expect(result(app, 'EFFECTIVE RANGE')).toContainText(band);
    await useTool(app, 'Effective range', async () => {
      await expect(result(app, 'EFFECTIVE RANGE')).toContainText(effective);
      await expect(result(app, 'FALL DISTANCE')).toContainText(fall);
    });
    await useTool(app, 'Hop-Up Lab', async () => {
      await app.getByRole('button', { name: 'Close' }).click();
      await expect(app.getByLabel('TARGET', { exact: true })).toHaveValue(target);
    });
  });
}

test('the tools follow the active replica', async ({ app }) => {
  // The registry has opened.
  await expect(app.getByRole('button', { name: 'MY EQUIPMENT' })).toContainText('Unnamed marker');
  for (const name of ['Carbine', 'Sniper']) {
    await openRoute(app, 'Equipment');
    await app.getByRole('button', { name: 'NEW MARKER' }).click();
    await app.getByLabel('NAME').fill(name);
    await app.getByRole('button', { name: 'SAVE' }).click();
    await expect(app.getByRole('button', { name })).toBeVisible();
  }
  const change = async (from: string, to: string) => {
    await app
      .getByRole('button', { name: `MARKER ${from}` })
      .filter({ visible: true })
      .click();
    await app.getByRole('dialog').getByRole('button', { name: to }).click();
    await expect(app.getByRole('button', { name: `MARKER ${to}` }).filter({ visible: true })).toBeVisible();
  };
  await openRoute(app, 'Utilities');
  await app.getByLabel('FPS').fill('500');
  await expect(result(app, 'ENERGY')).toContainText('2.32 J');
  await app.getByLabel('BB (g)').fill('0,25');
  await expect(result(app, 'ENERGY')).toContainText('2.90 J');
  await change('Unnamed marker', 'Sniper');
  await expect(app.getByLabel('FPS')).toHaveValue('330');

  await useTool(app, 'Hop-Up Lab', async () => {
    await app.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
    const reading = app.getByRole('textbox', { name: 'CHRONO FPS' });
    const inForce = app.getByRole('textbox', { name: 'FPS', exact: true });
    const derive = app.getByRole('switch', { name: 'DERIVE FPS BY BB WEIGHT' });
    await derive.click();
    await reading.fill('450');
    await change('Sniper', 'Carbine');
    await derive.click();
    await reading.fill('280');
    await change('Carbine', 'Sniper');
    for (const field of [reading, inForce]) await expect(field).toHaveValue('450');
  });
  await expect(app.getByLabel('FPS')).toHaveValue('450');
});

test("without a chronograph reading the power class is that of the replica's setup", async ({ app, stand }) => {
  test.slow();
  const { player, password } = stand.server.samples;
  await signIn(app, player, password);
  await button(app, 'MY EQUIPMENT').click();
  await button(app, 'Unnamed marker').click();
  await button(app, 'SHOT SETUP').click();
  await field(app, 'FPS').fill('480');
  await field(app, 'BB MASS').fill('0.20');
  await button(app, 'SAVE SETUP').click();
  await expect(button(app, 'SHOT SETUP')).toContainText('480 fps');

  await openRoute(app, 'Utilities');
  await expect(shown(app, 'R4')).toBeVisible();
  await expect(result(app, 'MED')).toContainText('20 m');
  await useTool(app, 'Hop-Up Lab', async () => {
    await app.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
    await app.getByRole('switch', { name: 'DERIVE FPS BY BB WEIGHT' }).click();
    await expect(app.getByRole('textbox', { name: 'FPS', exact: true })).toHaveValue('480');
  });
  await expect(shown(app, 'R4')).toBeVisible();
});

test('the compass follows the phone and asks for it to lie flat', async ({ app }) => {
  const turnTo = await feelNorth(app);
  const pull = await feelGravity(app);
  await turnTo(237);
  await pull(0, 9.8);
  await openHub(app);
  await useTool(app, 'Compass', async () => {
    await expect(shown(app, '237°')).toBeVisible();
    await expect(shown(app, 'West-southwest')).toBeVisible();
    // A real compass keeps talking; this one speaks only when it is turned, and the screen forgets after a second.
    await expect(async () => {
      await turnTo(9.9);
      await turnTo(10);
      await expect(shown(app, '10°')).toBeVisible({ timeout: 500 });
    }).toPass();

    await pull(9.8, 1);
    await expect(app.getByText('LAY THE PHONE FLAT')).toBeVisible();
    await pull(0, -9.8);
    await expect(app.getByText('LAY THE PHONE FLAT')).toBeHidden();
  });
});

test("the rules of the player's country stay readable without the server", async ({ app, stand }) => {
  const readRules = async () => {
    await openHub(app);
    await expect(result(app, 'MED')).toContainText('0/8 m');
    await app.getByLabel('FPS').fill('410');
    await expect(shown(app, 'SUPPORT')).toBeVisible();

    await app.getByRole('button', { name: 'Category table' }).click();
    await expect(shown(app, 'BOLT')).toBeVisible();
    await app.getByRole('button', { name: 'Back' }).filter({ visible: true }).last().click();
    await app.getByRole('button', { name: 'General ruleset' }).click();
    await expect(app.getByText('Full-seal eye protection is worn')).toBeVisible();
  };

  await openHub(app);
  await expect(shown(app, 'Phonetic alphabet')).toBeVisible();
  await expect(shown(app, 'General ruleset')).toBeHidden();
  const { player, password } = stand.server.samples;
  await signIn(app, player, password);
  await openRoute(app, 'Base');
  await readRules();
  stand.unplug();
  await app.reload();
  await readRules();
});

test('the reference cards', async ({ app }) => {
  await openHub(app);
  await app.getByRole('button', { name: 'Phonetic alphabet' }).click();
  await expect(shown(app, 'Foxtrot')).toBeVisible();
  await app.getByRole('button', { name: 'Back' }).filter({ visible: true }).last().click();
  await app.getByRole('button', { name: 'Hand signals' }).click();
  await app.getByLabel('Search a signal…').fill('go');
  const cards = app.getByRole('button').filter({ has: app.locator('img'), visible: true });
  await expect(cards).toHaveText(['Around', 'Enter', 'Go']);
});

test('an emergency number dials', async ({ app }) => {
  await app.getByRole('button', { name: 'EMERGENCY' }).click();
  const browser = await app.context().newCDPSession(app);
  await browser.send('Page.enable');
  const dialled = new Promise((resolve) => {
    browser.on('Page.frameRequestedNavigation', ({ url }) => resolve(url));
  });
  await app.getByRole('button', { name: '112' }).click();
  expect(await dialled).toBe('tel:112');
});
