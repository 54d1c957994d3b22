import type { Page } from '@playwright/test';
import { button } from './app';

export const gamesTab = (page: Page) => page.getByRole('tab', { name: 'GAMES' }).click();
export const radio = (page: Page, name: string | RegExp) => page.getByRole('radio', { name });
export const shown = (page: Page, text: string | RegExp) => page.getByText(text).filter({ visible: true });

export async function openGame(page: Page, title: string): Promise<void> {
  await gamesTab(page);
  await button(page, new RegExp(`^${title} `)).click();
}

export async function acceptWaiver(page: Page): Promise<void> {
  await page.getByRole('checkbox').click();
  await button(page, 'CONTINUE').click();
}

/** From a game's detail, through the waiver and the choice of a rental. */
export async function signUpToRent(page: Page): Promise<void> {
  await button(page, 'SIGN UP').click();
  await acceptWaiver(page);
  await radio(page, 'Rental').click();
  await button(page, 'CONTINUE').click();
}
