/*
 * Fills the server with three sample accounts and their sign-ups and notifications for the sample
 * games. addSamples can run over accounts that are already there: one it finds by email gets the
 * new password and nothing else, one it has to create gets the rest as well. Without that split,
 * each run over the same data would add the same notifications again.
 */
import type { Accounts, NewAccount } from './account/accounts';
import { hashPassword } from './account/passwords';
import type { Games } from './games/games';
import { LIVE_GAME_ID, NEXT_GAME_ID } from './games/sampleGames';
import type { Notifications } from './notifications/inbox';

interface SampleParts {
  accounts: Accounts;
  games: Games;
  notifications: Notifications;
  password: string;
  clock: () => number;
}

export const SAMPLE_EMAILS = {
  player: 'demo@halvorex.app',
  organizer: 'organizer@halvorex.app',
  secondPlayer: 'second@halvorex.app',
};

const HOUR_MS = 60 * 60_000;

const PEOPLE: NewAccount[] = [
  {
    email: SAMPLE_EMAILS.player,
    name: 'Dana Reyes',
    callsign: 'VESPER',
    team: { name: 'Kestrel Section' },
    country: 'Argentina',
    city: 'Mendoza',
  },
  {
    email: SAMPLE_EMAILS.organizer,
    name: 'Olga Brandt',
    callsign: 'LANTERN',
    role: 'organizer',
    membership: 'organizer',
    country: 'Spain',
    city: 'Toledo',
  },
  { email: SAMPLE_EMAILS.secondPlayer, name: 'Sam Weller', callsign: 'ROOK', country: 'Germany', city: 'Kassel' },
];

/** Makes the sample accounts where they are missing and gives all of them this run's password. */
export async function addSamples({ accounts, games, notifications, password, clock }: SampleParts): Promise<void> {
  // Hashed once, then shared by all the sample accounts.
  const passwordHash = await hashPassword(password);
  for (const person of PEOPLE) {
    const known = accounts.byEmail(person.email);
    if (known) {
      known.passwordHash = passwordHash;
      continue;
    }
    const account = accounts.create({ ...person, passwordHash });
    games.signUp(account, NEXT_GAME_ID);
    // The player is left out of the live game; the organizer and the second player are signed up
    // for both.
    if (person.email !== SAMPLE_EMAILS.player) games.signUp(account, LIVE_GAME_ID);
    const hoursAgo = (hours: number) => new Date(clock() - hours * HOUR_MS).toISOString();
    // Sent oldest first, 26, 2 and 1 hours back, because notify numbers them in order of arrival
    // and the inbox pages by that id, not by created_at.
    notifications.notify(account, {
      type: 'broadcast',
      category: 'game',
      severity: 'warning',
      title: 'Gate opens at 09:00',
      body: 'Chronograph first, then the briefing. Bring full-seal eye protection.',
      data: { public_id: NEXT_GAME_ID },
      created_at: hoursAgo(26),
    });
    notifications.notify(account, {
      type: 'game_signup',
      category: 'game',
      severity: 'info',
      title: 'You are in: Ridge Line',
      body: 'Your slot for Saturday is confirmed.',
      data: { public_id: NEXT_GAME_ID },
      created_at: hoursAgo(2),
    });
    // What follows is for the organizer alone, who ends up with three notifications while the
    // others have two.
    if (account.role !== 'organizer') continue;
    // No menu leads to the command view.
    notifications.notify(account, {
      type: 'game_live',
      category: 'game',
      severity: 'critical',
      title: 'Iron Gate is live',
      body: 'Open the command view to see your players.',
      data: { screen: 'Command', public_id: LIVE_GAME_ID },
      created_at: hoursAgo(1),
    });
  }
}
