/*
 * Plays the challenges through the app's own screens: choosing a level in the launcher, shooting
 * or letting time pass, and reading the header and the result card. The steps of a test build on
 * each other, since stars won, packs installed and the date moved forward carry over to what
 * follows. Expected texts often run together, as in "ROOKIELVL 01", because the text of
 * neighbouring elements is joined without a space.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, test } from './app';
import {
  awaitAttack,
  header,
  launcher,
  livingTargets,
  offerBrokenUpdate,
  openLauncher,
  pick,
  resultCard,
  shootAll,
  shootAt,
  showPacks,
  skipTime,
  startLevel,
} from './challenges';
import { openRange, simState, skipPixels } from './range';
import { centreOf, control, hand } from './rangeHud';

test.setTimeout(300_000);
// It asks for page and not for app, so it runs before the app fixture loads the site.
test.beforeEach(({ page }) => skipPixels(page));

/**
 * A name given as a string matches any part of the button's name, so NEXT also finds NEXT LEVEL.
 */
const onCard = (page: Page, name: string) => resultCard(page).getByRole('button', { name });

async function enterLauncher(page: Page): Promise<void> {
  await openRange(page);
  await openLauncher(page);
}

/**
 * The reload drops everything held in the page, including the date moved by skipTime. What is
 * still there afterwards must have been stored.
 */
async function restart(page: Page): Promise<void> {
  await page.reload();
  await enterLauncher(page);
}

async function ownLoadout(page: Page) {
  const { cal, weapon } = await simState(page);
  return { cal, weapon };
}

test('the first level is cleared with three stars, which are there after a restart', async ({ app }) => {
  await enterLauncher(app);
  const own = await ownLoadout(app);
  await startLevel(app, 'BALLOONS', 'ROOKIE', '01');
  await expect(header(app)).toContainText(/ROOKIELVL 01\d:\d\dSHOTS∞HITS0GOALS0\/10/);
  await shootAll(app);
  await expect(resultCard(app)).toContainText(/BALLOONS · ROOKIE · 01CLEARED.*NEW RECORDSRANK/);
  await expect(resultCard(app).getByLabel('3/3 ★')).toBeVisible();

  await onCard(app, 'REVIEW').click();
  await expect(resultCard(app)).toBeHidden();
  await control(app, 'BACK').click();
  await onCard(app, 'NEXT LEVEL').click();
  await expect(header(app)).toContainText('LVL 02');
  // The date jumps five minutes ahead without a shot, which is past this level's deadline.
  await skipTime(app, 300_000);
  await expect(resultCard(app)).toContainText("FAILEDTIME'S UP");
  await onCard(app, 'RETRY').click();
  await header(app).getByRole('button').click();
  // These are the three stars of level 01 alone; the failed level 02 added none.
  await expect(launcher(app)).toContainText('3/300 ★');
  // Playing a level must leave the user's own weapon and settings as they were before it.
  expect(await ownLoadout(app)).toEqual(own);

  await restart(app);
  await pick(app, 'BALLOONS', 'ROOKIE');
  const firstRow = launcher(app).getByRole('button', { name: /^01/ });
  await expect(firstRow.getByLabel('3/3 ★')).toBeVisible();

  // A swipe that begins on a level goes back, and does not start it.
  const finger = await (await hand(app)).touch(await centreOf(firstRow));
  await finger.moveBy(140, 0, 7);
  await finger.lift();
  // The list with OPERATOR is one step back from the levels, and Escape then goes one further, to
  // the list with FIGURES.
  await expect(launcher(app)).toContainText('OPERATOR');
  await expect(header(app)).toBeHidden();
  await app.keyboard.press('Escape');
  await expect(launcher(app)).toContainText('FIGURES');
});

test('the second tap of a double one reaches nothing that the first has brought, but a drag aims at once', async ({
  app,
}) => {
  await enterLauncher(app);
  // A busy machine taps more slowly than a finger.
  await app.evaluate(`{
    const { setTimeout } = window;
    window.setTimeout = (job, ms, ...rest) => setTimeout(job, ms === 400 ? 3000 : ms, ...rest);
  }`);
  const { touch } = await hand(app);
  async function tapTwice(first: Locator): Promise<void> {
    // The trial click only waits until the button can be pressed. The place is then measured once,
    // so the second tap lands on the same point, whatever the first has put there.
    await first.click({ trial: true });
    const at = await centreOf(first);
    for (let taps = 0; taps < 2; taps++) await (await touch(at)).lift();
  }
  const entry = (name: RegExp) => launcher(app).getByRole('button', { name });
  await tapTwice(entry(/^BALLOONS/));
  await expect(entry(/^OPERATOR/)).toBeVisible();
  await pick(app, 'ROOKIE');

  // The trigger lies under one of the rows.
  const trigger = await centreOf(app.getByTestId('fire'));
  const rows = await entry(/^\d\d/).all();
  const boxes = await Promise.all(rows.map((row) => row.boundingBox()));
  // Takes the first row whose lower edge is below the trigger's centre. With the trigger at y 700,
  // a row ending at 660 is passed over and the next, ending at 716, is tapped.
  await tapTwice(rows[boxes.findIndex((box) => box && box.y + box.height > trigger.y)]);
  const gaze = () => app.evaluate<number[]>('halvorex.arWorld.gaze.pose().rotation');
  const before = await gaze();
  const finger = await touch({ x: 100, y: 400 });
  await finger.moveBy(80, 0);
  await finger.lift();
  expect(await gaze()).not.toEqual(before);
  // Waits until the header takes touches again. Only then does a missing shot prove that the
  // second tap was swallowed.
  await header(app).getByRole('button').click({ trial: true });
  expect((await simState(app)).lastShot).toBeNull();

  await tapTwice(header(app).getByRole('button'));
  await expect(entry(/^FIGURES/)).toBeVisible();
});

test('a zombie level is won, and another is lost by overrun', async ({ app }) => {
  await enterLauncher(app);
  await startLevel(app, 'ZOMBIE', 'ROOKIE', '01');
  await shootAll(app);
  await expect(resultCard(app)).toContainText(/CLEARED.*GOALS10\/10/);
  await onCard(app, 'EXIT').click();

  await startLevel(app, 'ZOMBIE', 'OPERATOR', '01');
  // Nobody is shot here, so the goals stay at 0/10 and the next level stays shut.
  await awaitAttack(app);
  await expect(resultCard(app)).toContainText(/FAILEDOVERRUN.*GOALS REACHED0\/10/);
  await expect(onCard(app, 'NEXT')).toBeDisabled();
});

test('the sample pack installs, outlasts a broken update and a restart, plays and is removed', async ({
  app,
  stand,
}) => {
  await enterLauncher(app);
  await showPacks(app);
  await pick(app, 'DOWNLOAD');
  await expect(launcher(app)).toContainText('2 scenarios · v1.0');

  await offerBrokenUpdate(app);
  // The list is opened anew once the false offer is in place, and the failed download must leave
  // version 1.0 installed.
  await pick(app, 'BACK');
  await showPacks(app);
  await pick(app, 'UPDATE');
  await expect(launcher(app)).toContainText('2 scenarios · v1.0UPDATEDownload failed — retry');
  // Must come before the server is unplugged, as these routes outlast a reload and would go on
  // answering for it.
  await app.context().unrouteAll();

  stand.unplug();
  await restart(app);
  await showPacks(app);
  await startLevel(app, 'The Depot', '01');
  // The one guard whom nobody walks in front of.
  const [guard] = (await livingTargets(app)).filter(({ lateral }) => lateral === 0);
  // The block's last statement is the value that is polled. It turns true once a model with a blob
  // source has children in the scene.
  await app.waitForFunction(`{
    let loaded = false;
    halvorex.arWorld.root.traverse(({ kind, props, children }) => {
      loaded ||= kind === 'model' && JSON.stringify(props.source).includes('blob:') && children.length > 0;
    });
    loaded;
  }`);
  // At lateral 0 the azimuth is atan2(0, dist) = 0, and without a height the aim is at the head.
  expect(await shootAt(app, guard)).toMatchObject({ targetId: guard.id, zoneId: 'head' });
  await app.waitForFunction(`__simState().targets.every(({ id }) => id !== ${guard.id})`);
  await skipTime(app, 300_000);
  await expect(resultCard(app)).toContainText('· 00CLEARED');
  await onCard(app, 'EXIT').click();

  await showPacks(app);
  await pick(app, 'The Depot');
  await expect(launcher(app).getByLabel('3/3 ★')).toBeVisible();
  await pick(app, 'REMOVE');
  // The server is still unplugged, so with its files removed the pack can't be offered again until
  // plugIn.
  await expect(launcher(app)).toContainText('Connect to download scenario packs');

  stand.plugIn();
  await restart(app);
  await showPacks(app);
  await expect(launcher(app)).toContainText(/The DepotAvailable · \d+ KBDOWNLOAD/);
});
