import type { Page } from '@playwright/test';
import { type Event, finalizeEvent, generateSecretKey } from 'nostr-tools/pure';
import { button, field } from './app';

/** A place this many metres north and east of the field's gate. */
export const at = (northM: number, eastM = 0) => ({
  latitude: 40.4 + northM / 111_195,
  longitude: -3.7 + eastM / 84_680,
  accuracy: 6,
});

export const onTheField = (northM: number) => ({ permissions: ['geolocation'], geolocation: at(northM) });

export const nowOn = (page: Page) => page.evaluate(() => Math.floor(Date.now() / 1000));

export const openHub = (page: Page) => button(page, 'GROUP GPS').click();

/** From the hub to the consent screen. */
export async function askToCreate(page: Page, name: string): Promise<void> {
  await field(page, 'GROUP NAME').fill(name);
  await page.getByRole('checkbox', { name: /Record movement/ }).click();
  await button(page, /CREATE GROUP/).click();
}

/** From the consent screen to the live one. Only a guest gives an alias. */
export async function consent(page: Page, alias?: string): Promise<void> {
  if (alias) await field(page, 'OPERATOR NAME').fill(alias);
  await button(page, /START SHARING/).click();
  await button(page, 'SHARE QR').waitFor();
}

export const answer = (page: Page, choice: string) =>
  page.getByRole('alertdialog').getByRole('button', { name: choice, exact: true }).click();

interface Telling {
  groupId: string;
  t: number;
  expiresAt?: number;
}

/** Another client of the same protocol. It shares no code with the app. */
export function stranger(alias: string) {
  const sk = generateSecretKey();
  const sign = (kind: number, { groupId, t, expiresAt = t + 3600 }: Telling, more: string[][], content = ''): Event =>
    finalizeEvent(
      { kind, created_at: t, tags: [['d', groupId], ['expiration', String(expiresAt)], ...more], content },
      sk,
    );
  return {
    standsAt: ({ latitude, longitude }: ReturnType<typeof at>, telling: Telling) =>
      sign(30420, telling, [['n', alias]], JSON.stringify({ lat: latitude, lon: longitude, acc: 8, t: telling.t })),
    announces: (tags: string[][], telling: Telling) => sign(30421, telling, tags),
  };
}
