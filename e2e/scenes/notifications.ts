/*
 * Shows the notification lists, their settings and the organizer's command screen, both with a
 * working server and with none. Each scene starts as a guest and signs in as the organizer itself,
 * since the default start would sign in the player. The connection is cut only after the normal
 * pictures, because nothing restores it later in the scene.
 */
import type { Page } from '@playwright/test';
import type { LocalServer } from '../../server/server';
import { back, button, field, openRoute, signIn } from '../app';
import type { Scene } from '../scene';

const asOrganizer = (page: Page, { samples }: LocalServer) => signIn(page, samples.organizer, samples.password);
/**
 * Applies to requests made from now on. Data that has already arrived stays in the app.
 */
const cutOff = (page: Page) => page.route('**/v1/**', (request) => request.abort());
/**
 * The Retry button stands for the error notice, so waiting for it proves that the failure has
 * reached the screen.
 */
const noticeShown = (page: Page) => button(page, 'Retry').waitFor();

export const scenes: Scene[] = [
  {
    name: 'Notifications-states',
    from: 'guest',
    async show(page, { server, picture }) {
      await openRoute(page, 'Notifications');
      await picture('empty');
      await back(page);
      await asOrganizer(page, server);
      // The number is part of the button's name, so this also checks that the sample organizer has
      // 3 notifications.
      await button(page, 'NOTIFICATIONS, 3').click();
      await button(page, /Gate opens/).click();
      await picture('unread');
      await back(page);
      await button(page, 'NEWS, 2').click();
      await button(page, /Quarry North opens/).click();
      await picture('article');
      await back(page);
      await picture('news');
      await back(page);
      await cutOff(page);
      await openRoute(page, 'NotificationPrefs');
      await noticeShown(page);
      await picture('prefs-unreachable');
      await back(page);
      await openRoute(page, 'Notifications');
      await noticeShown(page);
    },
  },
  {
    name: 'Command-organizer',
    from: 'guest',
    async show(page, { server, picture }) {
      await asOrganizer(page, server);
      await openRoute(page, 'Command');
      // The map lives in an iframe, which page-level locators do not search. Its canvas is the
      // sign that it has been built.
      await page.frameLocator('iframe:visible').locator('canvas').waitFor();
      await picture('live');
      await button(page, 'WARN ROOK').click();
      await button(page, 'OUT LYNX').click();
      await page.getByText('· OUT LYNX').scrollIntoViewIfNeeded();
      await picture('feed');

      await button(page, 'MESSAGE ROSTER').click();
      await picture('message-blank');
      await field(page, 'TITLE').fill('Lunch is at one');
      await field(page, 'MESSAGE').fill('At the canteen. Magazines out before the gate.');
      await page.getByRole('switch', { name: 'Email' }).click();
      await page.getByRole('radio', { name: 'Pick players' }).click();
      // Two names are picked and Email was switched on, which is why the sent line below reads 2
      // players, push and email.
      for (const name of ['BADGER', 'ROOK']) await page.getByRole('checkbox', { name }).click();
      await picture('message-picks');
      await button(page, 'SEND').click();
      await page.getByText('2 players · push · email').scrollIntoViewIfNeeded();
      await picture('message-sent');

      // The first message has been sent by now, so the feed keeps its entry while the second one
      // fails.
      await cutOff(page);
      await field(page, 'TITLE').fill('Game on');
      await field(page, 'MESSAGE').fill('In ten minutes.');
      await button(page, 'SEND').click();
      await noticeShown(page);
      await picture('message-failed');
      await back(page);
      // The command screen behind the form has lost the server too and shows its own notice.
      await noticeShown(page);
    },
  },
];
