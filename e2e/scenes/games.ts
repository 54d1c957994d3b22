/*
 * Walks through the games list, a game's page, the sign-up with rental gear, and a field's page.
 * The sign-up scene is one long path whose steps depend on each other, from the waiver through
 * gear and units to the reservation. The detail scene loads its data first and cuts the list
 * request later, to show what the app does with data it already has.
 */
import type { Page } from '@playwright/test';
import { back, button, openRoute } from '../app';
import { acceptWaiver, gamesTab, openGame, radio, shown, signUpToRent } from '../games';
import type { Scene } from '../scene';

/**
 * Takes the last of the matches that shown() gives, since scrolling needs a single element.
 */
const scrollTo = (page: Page, text: string) => shown(page, text).last().scrollIntoViewIfNeeded();

export const scenes: Scene[] = [
  { name: 'Games-guest', from: 'guest', show: gamesTab },
  {
    name: 'Games-detail',
    async show(page, { picture }) {
      await openGame(page, 'Cold Front');
      await picture('postponed');
      await back(page);
      await openGame(page, 'Close Quarters');
      await picture('full');
      await signUpToRent(page);
      await button(page, 'WITHDRAW').scrollIntoViewIfNeeded();
      await picture('waitlisted');
      // The pattern ends at /games, so longer paths below it still reach the server. It comes
      // after the sign-up, which needs the list, and stays in force to the end of the scene.
      await page.route('**/v1/games', (route) => route.abort());
      await button(page, 'View field').click();
      await picture('bare-field');
      await back(page);
      await picture('stale');
      await back(page);
      await picture('list-failed');
      await openRoute(page, 'GameDetail', { publicId: 'sample-iron-gate' });
    },
  },
  {
    name: 'Games-signup',
    async show(page, { picture }) {
      await openGame(page, 'Dust Devil');
      await button(page, 'SIGN UP').click();
      await picture('waiver');
      await acceptWaiver(page);
      await radio(page, 'Rental').click();
      await picture('gear');
      await button(page, 'CONTINUE').click();
      await picture('packages');
      await radio(page, /Rifleman/).click();
      await picture('units');
      await button(page, 'Details: Goggles').click();
      await picture('photo');
      await button(page, 'Close').click();
      await button(page, 'Details: M4 carbine').click();
      await picture('model');
      await button(page, '3D view').click();
      await picture('fullscreen');
      // The full-screen view lies over another view with its own Close, so the search is limited
      // to this dialog. The plain Close after it shuts the one below.
      await page.getByRole('dialog', { name: '3D view' }).getByRole('button', { name: 'Close' }).click();
      await button(page, 'Close').click();
      await button(page, 'CONFIRM & RESERVE').click();
      await button(page, 'WITHDRAW').scrollIntoViewIfNeeded();
      await picture('reserved');
      // The main picture is thus of the screen behind the game, after the reservation.
      await back(page);
    },
  },
  {
    name: 'Games-field',
    async show(page, { picture }) {
      await openRoute(page, 'FieldDetail', { publicId: 'sample-quarry-north' });
      await picture('top');
      await scrollTo(page, 'WAIVER REQUIRED');
    },
  },
];
