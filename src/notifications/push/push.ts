import { api, apiPath, getAuthToken } from '#/core/api';
import { logError } from '#/core/diagnostics/log';
import { parseJson } from '#/core/json';
import { navigateTo, navigationRef } from '#/core/navigation/routes';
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
const deregisterDevice = (token: string) => api.del('/me/devices', { token });
const markDelivered = (uuid: string) => api.post(apiPath`/notifications/${uuid}/delivered`);

let registeredToken: string | null = null;
let foregroundHandler: (() => void) | null = null;

export async function registerForPush(): Promise<void> {
  try {
    if (!push.isAvailable()) return;
    for (const channel of CHANNELS) await push.setChannel(channel);
    if (!(await push.requestPermission())) return;
    const token = await push.token();
    // The user may have signed out while the prompt was up.
    if (!token || !getAuthToken()) return;
    registeredToken = token;
    await registerDevice(token, 'android');
  } catch (error) {
    logError('push.register', error);
  }
}

/** The request leaves before the first `await`, while the ending session still has its token. */
export async function deregisterPush(): Promise<void> {
  const token = registeredToken;
  registeredToken = null;
  if (token) await deregisterDevice(token).catch(() => {});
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
