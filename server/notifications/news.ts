/*
 * Offers members two made-up announcements, newest first. The list is built once, together with
 * the routes, and its times are counted back from startedAt, by 5 and 72 hours, so the dates do
 * not move while the server runs.
 */
import type { Accounts } from '../account/accounts';
import type { Routes } from '../http/app';

const HOUR_MS = 60 * 60_000;

export function newsRoutes(accounts: Accounts, startedAt: number): Routes {
  const announcements = [
    {
      id: 'sample-news-2',
      title: 'Quarry North opens its upper ridge',
      body: 'The upper ridge of the sample field can be played from this weekend. Two new respawn points, one less hill to climb.',
      link: { url: 'https://example.com/quarry-north', label: 'See the map' },
      published_at: new Date(startedAt - 5 * HOUR_MS).toISOString(),
    },
    {
      id: 'sample-news-1',
      title: 'Welcome to the sample server',
      body: 'Games, news and notifications here are made up, so that every screen has something to show.',
      link: null,
      published_at: new Date(startedAt - 72 * HOUR_MS).toISOString(),
    },
  ];
  return { 'GET /me/announcements': accounts.member(() => ({ json: { announcements } })) };
}
