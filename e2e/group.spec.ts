import type { Page } from '@playwright/test';
import type { LocalRelay } from '../server/relay/relay';
import { back, button, currentRoute, expect, field, openRoute, passNotices, signIn, test } from './app';
import { showToCamera } from './camera';
import { answer, askToCreate, at, consent, nowOn, onTheField, openHub, stranger } from './group';
import { closeRange, openRange, skipPixels, stage } from './range';
import { mapOf } from './recording';

test.use({ ...onTheField(0), actionTimeout: 30_000 });

const PING_MS = 15_000;

const labelsOn = async (page: Page) => (await mapOf(page).locator('.member-label').allTextContents()).sort();
const roster = (page: Page) => page.getByRole('dialog', { name: 'OPERATORS' });
const openRoster = (page: Page) => button(page, /^OPERATORS/).click();
const isHub = (page: Page) => expect.poll(async () => (await currentRoute(page))?.name).toBe('GroupGps');

const controlAt = (relay: LocalRelay) => relay.events().find(({ kind }) => kind === 30421);
const removedAt = (relay: LocalRelay) => controlAt(relay)?.tags.filter(([name]) => name === 'p');

async function photoOfInvite(page: Page): Promise<Buffer> {
  await button(page, 'SHARE QR').click();
  const card = page.getByRole('dialog', { name: 'SHARE QR' });
  const photo = await card.screenshot({ animations: 'disabled', scale: 'device' });
  await card.click();
  await expect(page.locator('[aria-modal=true]')).toHaveCount(0);
  return photo;
}

test('two players share a group through a restart, a reload, a hostile relay and a removal', async ({
  page: owner,
  browser,
  stand,
}) => {
  test.slow();
  const { relay } = stand.site;
  const member = await (await browser.newContext(onTheField(100))).newPage();
  const both = [owner, member];
  const failures: Error[] = [];
  await Promise.all(
    both.map(async (page) => {
      page.on('pageerror', (error) => failures.push(error));
      await page.clock.install();
      await page.goto(stand.site.url);
      await passNotices(page);
      await openHub(page);
    }),
  );

  /** Lets both clocks jump from ping to ping, until each roster shows the other so far away. */
  const seeEachOther = (metres: number) =>
    expect(async () => {
      await Promise.all(both.map((page) => page.clock.fastForward(PING_MS)));
      await expect(roster(owner)).toContainText(new RegExp(`Rook.* · ${metres} m`), { timeout: 1500 });
      await expect(roster(member)).toContainText(new RegExp(`★ Dana.* · ${metres} m`), { timeout: 1500 });
    }).toPass({ timeout: 30_000 });

  await test.step('one creates the group and the other scans its code', async () => {
    await askToCreate(owner, '  North Patrol ');
    await consent(owner, 'Dana');
    await expect(owner.getByText('TRANSMITTING', { exact: true })).toBeVisible();

    await showToCamera(member, await photoOfInvite(owner));
    await button(member, /JOIN GROUP/).click();
    await expect(member.getByText('NORTH PATROL')).toBeVisible();
    await expect(member.getByText(/^This group is recorded/)).toBeVisible();
    await field(member, 'OPERATOR NAME').fill('R!');
    await expect(button(member, /START SHARING/)).toBeDisabled();
    await consent(member, '<Rook>');
    await button(member, /RECORD TOO/).click();
    await expect(member.getByText('REC', { exact: true })).toBeVisible();
  });

  await test.step('each sees the other move', async () => {
    for (const page of both) await openRoster(page);
    await seeEachOther(100);
    await expect(button(member, /REMOVE/)).toHaveCount(0);
    await member.context().setGeolocation(at(160));
    await owner.context().setGeolocation(at(20));
    await seeEachOther(140);
    await expect.poll(() => labelsOn(owner)).toEqual(['Rook', '★ Dana']);
  });

  await test.step('the relay restarts', async () => {
    relay.stop();
    await member.context().setGeolocation(at(200));
    await owner.context().setGeolocation(at(-10));
    await Promise.all(both.map((page) => page.clock.fastForward(PING_MS)));
    relay.start();
    await seeEachOther(210);
    expect(controlAt(relay)?.tags).toContainEqual(['name', 'North Patrol']);
  });

  const groupId = controlAt(relay)?.tags[0][1] ?? '';
  const wolf = stranger('Wolf');

  await test.step('forged, expired and foreign events change nothing', async () => {
    const now = { groupId, t: await nowOn(owner) };
    const closing = stranger('Usurper').announces([['status', 'closed']], { ...now, t: now.t + 60 });
    const genuine = wolf.standsAt(at(40), now);
    const hostile = [
      closing,
      { ...closing, pubkey: controlAt(relay)?.pubkey ?? '' },
      { ...stranger('Forged').standsAt(at(5), now), sig: genuine.sig },
      { ...genuine, content: genuine.content.replace('40.4', '41.4') },
      stranger('Expired').standsAt(at(5), { ...now, expiresAt: now.t - 5 }),
      stranger('Foreign').standsAt(at(5), { ...now, groupId: 'abcdef' }),
    ];
    for (const event of [...hostile, genuine]) await relay.inject(event);
    await expect(roster(owner)).toContainText(/Wolf.* · 50 m/);
    await seeEachOther(210);
    for (const page of both) await expect(button(page, 'OPERATORS 3')).toHaveCount(1);
  });

  await test.step('the owner removes a member whose app is closed', async () => {
    await member.goto('about:blank');
    await button(owner, 'REMOVE Rook').click();
    await answer(owner, 'REMOVE');
    await expect(roster(owner)).not.toContainText('Rook');
  });

  await test.step('the owner reloads and resumes, and the removed member stays out', async () => {
    const before = controlAt(relay);
    await owner.goto('about:blank');
    relay.stop();
    relay.start();
    for (const page of both) {
      await page.goto(stand.site.url);
      await openHub(page);
      await button(page, /BACK TO THE GROUP.*NORTH PATROL/).click();
      await expect.poll(() => removedAt(relay)).toHaveLength(1);
    }
    expect(controlAt(relay)?.pubkey).toBe(before?.pubkey);
    await expect(member.getByRole('alertdialog')).toContainText('You were removed from the group.');
    await answer(member, 'OK');
    await isHub(member);
    await expect(member.getByText('Member · ended · rec')).toBeVisible();

    await relay.inject(wolf.standsAt(at(60), { groupId, t: await nowOn(owner) }));
    await expect.poll(() => labelsOn(owner)).toEqual(['Wolf', '★ Dana']);
  });

  await test.step('the owner finalises the group', async () => {
    await button(owner, 'FINALISE').click();
    await answer(owner, 'FINALISE');
    await isHub(owner);
    await expect(owner.getByText('Owner · ended · rec')).toBeVisible();
    expect(controlAt(relay)?.tags).toContainEqual(['status', 'closed']);
  });

  await test.step('what was recorded on the way replays', async () => {
    await button(owner, /RECORDED TRACKS/).click();
    await button(owner, /North Patrol.*3 operators/).click();
    await button(owner, 'VIEW PATH').click();
    // Until the map's page has loaded, it hears nothing.
    await expect(async () => {
      await owner.getByRole('slider').click();
      await expect(mapOf(owner).locator('.head-alias', { hasText: 'Rook' })).toBeAttached({ timeout: 1000 });
    }).toPass({ timeout: 20_000 });
  });

  expect(failures).toEqual([]);
  await member.context().close();
});

test('whoever the group is over for is told once, wherever they are and when the signal is back', async ({
  page: owner,
  browser,
  stand,
}) => {
  test.slow();
  const { relay } = stand.site;
  const newPlayer = async (northM: number) => (await browser.newContext(onTheField(northM))).newPage();
  const [rook, wolf] = [await newPlayer(50), await newPlayer(100)];
  const alert = (page: Page) => page.getByRole('alertdialog');
  const isOver = async (page: Page, row: string | RegExp) => {
    await expect(page.getByText(row).first()).toBeVisible();
    await expect(button(page, /CREATE GROUP/)).toBeVisible();
    await expect(alert(page)).toHaveCount(0);
  };
  const join = async (page: Page, alias: string) => {
    const { pubkey, tags } = controlAt(relay) ?? { pubkey: '', tags: [] };
    const invite = { v: 1, groupId: tags[0][1], ownerPubkey: pubkey, exp: 0, rec: false, relays: [] };
    await openRoute(page, 'GroupConsent', { mode: 'join', invite: { ...invite, name: 'Northern Woods '.repeat(40) } });
    await expect(page.getByText('› For 3 hours, or until you leave.')).toBeInViewport();
    await consent(page, alias);
  };

  await skipPixels(rook);
  for (const page of [owner, wolf]) await page.clock.install();
  await Promise.all(
    [owner, rook, wolf].map(async (page) => {
      await page.goto(stand.site.url);
      await passNotices(page);
      await openHub(page);
    }),
  );
  await askToCreate(owner, 'North');
  await consent(owner, 'Dana');
  await join(rook, 'Rook');
  await join(wolf, 'Wolf');

  await test.step('the notice of a lost signal covers nothing of the live screen', async () => {
    await wolf.context().setOffline(true);
    const notice = await wolf.getByText('NO CONNECTION').boundingBox();
    const headcount = await button(wolf, /^OPERATORS/)
      .getByText(/^\d$/)
      .boundingBox();
    expect(headcount?.y).toBeGreaterThan((notice?.y ?? 0) + (notice?.height ?? 0));
    await wolf.context().setOffline(false);
  });

  await test.step('removed on the range, without signal', async () => {
    await openRoster(owner);
    await expect(roster(owner)).toContainText('Rook');
    await openRoute(rook, 'Tabs');
    await openRange(rook);
    await rook.context().setOffline(true);
    relay.stop();
    relay.start();
    await button(owner, 'REMOVE Rook').click();
    await answer(owner, 'REMOVE');
    await expect.poll(() => removedAt(relay)).toHaveLength(1);
    await expect(alert(rook)).toHaveCount(0);
    await rook.context().setOffline(false);
    await expect(alert(rook)).toContainText('You were removed from the group.');
    await answer(rook, 'OK');
    await expect(stage(rook)).toBeVisible();
    await closeRange(rook);
    await openHub(rook);
    await isOver(rook, 'Member · ended');
  });

  await test.step('finalised by the owner, who is not told', async () => {
    await openRoute(wolf, 'UtilityTool', { tool: 'energy' });
    await owner.keyboard.press('Escape');
    await button(owner, 'FINALISE').click();
    await answer(owner, 'FINALISE');
    await isHub(owner);
    await isOver(owner, 'Owner · ended · rec');
    await expect(alert(wolf)).toContainText('The owner finalised the group.');
    await answer(wolf, 'OK');
    await openRoute(wolf, 'GroupGps');
    await isOver(wolf, 'Member · ended');
  });

  await test.step('after its three hours', async () => {
    await askToCreate(owner, 'South');
    await consent(owner);
    await join(wolf, 'Wolf');
    await openRoute(owner, 'Tabs');
    for (const page of [owner, wolf]) {
      await page.clock.fastForward('03:00:00');
      await page.clock.fastForward(PING_MS);
      await expect(alert(page)).toContainText('The group ended automatically after 3 hours.');
      await answer(page, 'OK');
    }
    await isHub(wolf);
    await isOver(wolf, 'Member · ended');
  });

  await test.step('and not again after a restart', async () => {
    for (const page of [owner, rook, wolf]) {
      await page.goto(stand.site.url);
      await openHub(page);
      await isOver(page, /ended/);
    }
  });
  await Promise.all([rook, wolf].map((page) => page.context().close()));
});

test('a group runs on behind other screens, and signing out ends it', async ({ app, stand }) => {
  const ownEvent = () => stand.site.relay.events().find(({ kind }) => kind === 30420);
  await signIn(app, stand.server.samples.player, stand.server.samples.password);
  await openHub(app);
  await askToCreate(app, 'Night Watch');
  await consent(app);
  await back(app);
  await expect(app.getByText('Owner · active · rec')).toBeVisible();
  await expect(button(app, /DELETE|CREATE GROUP/)).toHaveCount(0);
  expect(ownEvent()?.tags).not.toContainEqual(['bye']);

  await openRoute(app, 'Settings');
  await button(app, /SIGN OUT/i).click();
  await expect.poll(() => ownEvent()?.tags).toContainEqual(['bye']);

  await openRoute(app, 'GroupGps');
  await expect(app.getByText('Owner · ended · rec')).toBeVisible();
  await button(app, 'DELETE Night Watch').click();
  await answer(app, 'DELETE');
  await expect(app.getByText('// RECENT')).toHaveCount(0);
});

test('a group finalised without signal is over for the others once its owner opens the app again', async ({
  app,
  stand,
}) => {
  const { relay } = stand.site;
  await openHub(app);
  await askToCreate(app, 'North');
  await consent(app, 'Dana');
  relay.stop();
  await button(app, 'FINALISE').click();
  await answer(app, 'FINALISE');
  await isHub(app);
  await app.goto('about:blank');
  relay.start();
  await app.goto(stand.site.url);
  await expect.poll(() => controlAt(relay)?.tags).toContainEqual(['status', 'closed']);
});
