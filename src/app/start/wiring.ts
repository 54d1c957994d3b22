import { onSignOut } from '#/account/signOutJobs';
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
onSignOut((cause) => cause === 'asked' && deregisterPush());

exposeToDriver({ enqueueFix, pendingCount, startTracking });
