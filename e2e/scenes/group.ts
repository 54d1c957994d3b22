/*
 * Plays a live group from both sides against the local relay: first as the owner who creates and
 * ends it, then as a member who scans an invitation. The other operators are made by stranger(),
 * and their messages are injected into the relay. Both scenes first undo the shifted date of the
 * page, because message times are compared with true time.
 */
import type { Page } from '@playwright/test';
import { back, button } from '../app';
import { showQrToCamera } from '../camera';
import { answer, askToCreate, at, consent, nowOn, onTheField, openHub, stranger } from '../group';
import type { Scene } from '../scene';

/** The relay and the receiver go by the true time. */
const setTrueClock = (page: Page) =>
  page.evaluate('void (Date.now = () => Math.round(performance.timeOrigin + performance.now()))');

/** Alias, metres north and east, and seconds since the last word. */
const SQUAD = [
  ['Wolf', 60, -45, 3],
  ['Viper', -35, 50, 25],
  ['Sergeant Longname-Smythe', 90, 30, 130],
] as const;

export const scenes: Scene[] = [
  {
    name: 'GroupLive-owner',
    context: onTheField(0),
    async show(page, { relay, picture }) {
      await setTrueClock(page);
      await openHub(page);
      await askToCreate(page, 'North Patrol');
      await picture('consent');
      await consent(page);
      // The group's id is made by the app, so it is read from the first tag of the first event on
      // the relay. That event exists only once consent has been given.
      const groupId = relay.events()[0].tags[0][1];
      const now = await nowOn(page);
      for (const [alias, north, east, age] of SQUAD) {
        // Times are in seconds and lie in the past: Wolf's message is 3 seconds old, the
        // long-named one 130, which gives the roster fresh and old entries.
        await relay.inject(stranger(alias).standsAt(at(north, east), { groupId, t: now - age }));
      }
      // Three strangers and the phone's own operator make 4.
      await button(page, 'OPERATORS 4').waitFor();
      await picture('map');
      await button(page, 'OPERATORS 4').click();
      await picture('roster');
      await button(page, /^Wolf/).click();
      await page.getByRole('radio', { name: 'DARK' }).click();
      await button(page, 'SHARE QR').click();
      await picture('qr');
      await button(page, 'Close').click();
      await back(page);
      await picture('hub');
      await button(page, /BACK TO THE GROUP/).click();
      await button(page, 'FINALISE').click();
      await answer(page, 'FINALISE');
      await button(page, 'CLEAR ENDED').waitFor();
    },
  },
  {
    name: 'GroupLive-member',
    from: 'guest',
    context: onTheField(0),
    async show(page, { relay, picture }) {
      await setTrueClock(page);
      const now = { groupId: 'c0ffee', t: await nowOn(page) };
      // The same identity signs this message and appears as `own` in the invitation, so the
      // message comes from the group's stated owner. It is built now but injected only after
      // joining.
      const control = stranger('Wolf').announces([['rec', '1']], now);
      const invite = `halvorex://group?gid=${now.groupId}&own=${control.pubkey}&name=Pine%20Ridge&rec=1`;
      await openHub(page);
      await button(page, /JOIN GROUP/).click();
      await picture('permission');
      // An expiry of 1 lies at the very start of 1970, so this code has long run out. The second
      // scan uses the same invitation without it.
      await showQrToCamera(page, `${invite}&exp=1`);
      await button(page, 'GRANT CAMERA').click();
      await page.getByText('has expired').waitFor();
      await picture('expired');
      await back(page);
      // Waits until the first camera view is gone, so that the second scan does not meet the old
      // one.
      await page.locator('video').waitFor({ state: 'detached' });
      await showQrToCamera(page, invite);
      await button(page, /JOIN GROUP/).click();
      await page.getByText('PINE RIDGE').waitFor();
      await picture('consent');
      await consent(page, 'Rook');
      await relay.inject(control);
      await button(page, /RECORD TOO/).waitFor();
      await picture('offer');
      await button(page, 'OPERATORS 1').click();
    },
  },
];
