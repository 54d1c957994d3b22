import { onUserChange, requireAuth } from '#/account/session';
import { beforeLogout, onSignOut } from '#/account/signOutJobs';
import { navigationRef, type StackParams } from '#/core/navigation/routes';
import { enqueueFix, pendingCount } from '#/games/outbox/outbox';
import { startTracking, stopTracking } from '#/games/outbox/tracking';
import { BACKGROUND_TASK } from '#/grouptrack/session/activeGroup';
import { deregisterPush } from '#/notifications/push/push';
import { backgroundLocation } from '#/platform/sensors/backgroundLocation';
import { exposeToDriver } from '#/platform/system/testDriver';

// Where a feature must hear of something below it: `onSignOut` of the account, for one. This loads at every start, so
// heavy code is imported only when it is needed.

const groups = () => import('#/grouptrack/screens');

backgroundLocation.defineTask(BACKGROUND_TASK, async (delivery) => (await groups()).runGroupTask(delivery));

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

// There every call would fail from now on. Whoever signs in again is back where they were.
onUserChange((user) => {
  const route = navigationRef.isReady() && navigationRef.getCurrentRoute();
  if (!user && route && FOR_MEMBERS_ONLY.includes(route.name)) requireAuth();
});

exposeToDriver({ enqueueFix, pendingCount, startTracking });
