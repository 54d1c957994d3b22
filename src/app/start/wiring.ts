import { onUserChange, requireAuth } from '#/account/session';
import { beforeLogout, onSignOut } from '#/account/signOutJobs';
import type { User } from '#/account/user';
import { logAs } from '#/core/diagnostics/log';
import { navigationRef, type StackParams } from '#/core/navigation/routes';
import { asText, stored } from '#/core/stored';
import { enqueueFix, pendingCount } from '#/games/outbox/outbox';
import { startTracking, stopTracking } from '#/games/outbox/tracking';
import { BACKGROUND_TASK, LAST_WORDS } from '#/grouptrack/session/activeGroup';
import { deregisterPush } from '#/notifications/push/push';
import { backgroundLocation } from '#/platform/sensors/backgroundLocation';
import { exposeToDriver } from '#/platform/system/testDriver';

// Where a feature must hear of something below it: `onSignOut` of the account, for one. This loads at every start, so
// heavy code is imported only when it is needed.

const groups = () => import('#/grouptrack/screens');

backgroundLocation.defineTask(BACKGROUND_TASK, async (delivery) => (await groups()).runGroupTask(delivery));

void stored(LAST_WORDS, asText)
  .read()
  .then(async (words) => words && (await groups()).repeatLastWords())
  .catch(logAs('grouptrack.last_words'));

onSignOut(async () => (await groups()).endEveryGroup());
onSignOut(stopTracking);
beforeLogout(deregisterPush);

const FOR_MEMBERS_ONLY: readonly string[] = [
  'GameDetail',
  'SignupFlow',
  'FieldDetail',
  'Command',
  'RosterBroadcast',
  'NotificationPrefs',
] satisfies (keyof StackParams)[];

/** Who was signed in last, and perhaps still is. */
let lastUser: User['id'] | undefined;

onUserChange((user) => {
  const routes = (navigationRef.isReady() && navigationRef.getRootState()?.routes) || [];
  const isForMembers = ({ name }: { name: string }) => FOR_MEMBERS_ONLY.includes(name);
  if (!user) {
    // Every call would fail there from now on.
    if (routes.slice(-1).some(isForMembers)) requireAuth();
    return;
  }
  // Whoever signs in again is back where they were. A stranger is not: a draft or a half-done sign-up is not theirs.
  if (lastUser !== undefined && lastUser !== user.id && routes.some(isForMembers)) navigationRef.navigate('Tabs');
  lastUser = user.id;
});

exposeToDriver({ enqueueFix, pendingCount, startTracking });
