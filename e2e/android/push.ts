// Stands in for the phone's notification service.

const listeners = new Map<string, Set<(event: object) => void>>();
let lastTap: object | null = null;

const emitter = {
  // Without it the package would listen on React Native's emitter instead.
  __expo_module_name__: 'ExpoNotificationsEmitter',
  addListener(event: string, listener: (event: object) => void) {
    const all = listeners.get(event) ?? new Set();
    listeners.set(event, all.add(listener));
    return { remove: () => void all.delete(listener) };
  },
  emit() {},
  getLastNotificationResponse: () => lastTap,
  clearLastNotificationResponse() {
    lastTap = null;
  },
};

export const pushChannels: string[] = [];

export const pushModules = {
  ExpoNotificationsEmitter: emitter,
  ExpoNotificationChannelManager: { setNotificationChannelAsync: async (id: string) => void pushChannels.push(id) },
  ExpoNotificationPermissionsModule: { getPermissionsAsync: async () => ({ status: 'granted', granted: true }) },
  ExpoPushTokenManager: { getDevicePushTokenAsync: async () => 'token-of-the-simulated-phone' },
  NotificationsServerRegistrationModule: { getRegistrationInfoAsync: async () => null },
};

export function tapNotification(data: object): void {
  const tap = { actionIdentifier: 'default', notification: { date: Date.now(), request: { content: { data } } } };
  lastTap = tap;
  for (const listener of listeners.get('onDidReceiveNotificationResponse') ?? []) listener(tap);
}
