import * as v from 'valibot';
import { logOut } from '#/account/accountApi';
import { getUser } from '#/account/session';
import { ApiError, api, apiPath, getAuthToken } from '#/core/api';
import { logError } from '#/core/diagnostics/log';
import { runExclusive } from '#/core/exclusive';
import { parseJson } from '#/core/json';
import { navigateTo, navigationRef } from '#/core/navigation/routes';
import { asJson, asText, stored } from '#/core/stored';
import { type NotifRoute, resolveNotifRoute } from '#/notifications/routing';
import type { PushChannel, PushPayload } from '#/platform/system/contract';
import { push } from '#/platform/system/push';
import type { Unsubscribe } from '#/platform/unsubscribe';

const CHANNELS: PushChannel[] = [
  { id: 'default', name: 'General', urgent: false },
  { id: 'transactional', name: 'Alertas y operaciones', urgent: true },
];

const READY_CHECKS = 20;
const READY_CHECK_MS = 150;

const registerDevice = (token: string, platform: string) =>
  api.post('/me/devices', { token, platform, provider: push.provider });
const deregisterDevice = (token: string, session: string) => api.del('/me/devices', { token }, session);
const markDelivered = (uuid: string) => api.post(apiPath`/notifications/${uuid}/delivered`);

const signOutSchema = v.object({
  user: v.string(),
  /** The push token. */
  device: v.string(),
  /** The token of the ended session, which serves for nothing else any more. */
  session: v.string(),
});
type SignOut = v.InferOutput<typeof signOutSchema>;

const registeredToken = stored('halvorex.push.device', asText);
/** The sign-outs after which the server may still send the user's messages to this phone. */
const untold = stored('halvorex.push.untold', asJson(v.array(signOutSchema), []));

/** The server goes by what it heard last, so no call may overtake another. */
const inTurn = (job: () => Promise<void>) => runExclusive('push registration', job);

let foregroundHandler: (() => void) | null = null;

export async function registerForPush(): Promise<void> {
  try {
    if (!push.isAvailable()) return;
    for (const channel of CHANNELS) await push.setChannel(channel);
    if (!(await push.requestPermission())) return;
    const token = await push.token();
    if (!token) return;
    await inTurn(async () => {
      // The user may have signed out while the prompt was up.
      if (!getAuthToken()) return;
      await registeredToken.write(token);
      await registerDevice(token, 'android');
    });
  } catch (error) {
    logError('push.register', error);
  }
}

async function tell({ user, device, session }: SignOut): Promise<void> {
  // Whoever has signed in again on this phone wants the push that this would end.
  const isBack = getAuthToken() !== null && String(getUser()?.id) === user;
  if (!isBack) {
    await deregisterDevice(device, session).catch((error) => {
      const isRefused = error instanceof ApiError && [401, 404].includes(error.status);
      if (!isRefused) throw error;
    });
  }
  await untold.update((all) => all.filter((one) => one.session !== session));
}

/** Call it while the session still has its token. Fails when the server did not hear of it. */
export async function deregisterPush(): Promise<void> {
  const user = getUser();
  const session = getAuthToken();
  const device = await registeredToken.read();
  if (!user || !session || !device) return;
  const signOut = { user: String(user.id), device, session };
  await untold.update((all) => [...all, signOut]);
  await registeredToken.write(null);
  await inTurn(() => tell(signOut));
}

/** Tells the server of the sign-outs that it has not heard of, as without signal. */
export async function repeatDeregistrations(): Promise<void> {
  for (const signOut of await untold.read()) {
    await inTurn(() => tell(signOut))
      .then(() => logOut(signOut.session))
      .catch(() => {});
  }
}

export function setForegroundHandler(handler: (() => void) | null): void {
  foregroundHandler = handler;
}

export function addNotificationListeners(onArrival?: () => void): Unsubscribe {
  const stopArrivals = push.onArrival(({ uuid }) => {
    if (typeof uuid === 'string') markDelivered(uuid).catch(() => {});
    onArrival?.();
    foregroundHandler?.();
  });
  const stopTaps = push.onTap(follow);
  return () => {
    stopArrivals();
    stopTaps();
  };
}

export async function consumeInitialNotification(): Promise<void> {
  try {
    const payload = push.takeLaunchTap();
    if (payload) follow(payload);
  } catch (error) {
    logError('push.cold_start', error);
  }
}

function follow(payload: PushPayload): void {
  // The push service carries nothing but texts, so a record comes as JSON.
  const data: PushPayload = { ...payload, params: parseJson(payload.params) ?? payload.params };
  const route = resolveNotifRoute({ type: typeof data.type === 'string' ? data.type : null, data });
  if (route) navigateWhenReady(route, READY_CHECKS);
}

function navigateWhenReady(route: NotifRoute, checksLeft: number): void {
  if (navigationRef.isReady()) navigateTo(route.screen, route.params);
  else if (checksLeft > 0) setTimeout(navigateWhenReady, READY_CHECK_MS, route, checksLeft - 1);
}
