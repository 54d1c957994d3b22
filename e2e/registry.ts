import type { Page } from '@playwright/test';
import { button, field } from './app';

/** From the home screen to the five logs of a replica; the first one has no name. */
export async function openHistory(page: Page, replica = 'Unnamed marker'): Promise<void> {
  await button(page, 'MY EQUIPMENT').click();
  await button(page, replica).click();
  await button(page, 'HISTORY').click();
}

export async function logUsage(page: Page, game: string): Promise<void> {
  await button(page, 'Log usage').click();
  await field(page, 'GAME').fill(game);
  await button(page, 'SAVE').click();
}
