import * as Device from 'expo-device';
import * as Notifications from 'expo-notifications';
import type { Push } from './contract';

Notifications.setNotificationHandler({
  handleNotification: async () => ({
    shouldShowBanner: true,
    shouldShowList: true,
    shouldPlaySound: true,
    shouldSetBadge: true,
  }),
});

const URGENT = {
  importance: Notifications.AndroidImportance.MAX,
  enableVibrate: true,
  lockscreenVisibility: Notifications.AndroidNotificationVisibility.PUBLIC,
};

const payloadOf = ({ request }: Notifications.Notification) => request.content.data ?? {};

export const push: Push = {
  provider: 'fcm',
  isAvailable: () => Device.isDevice,
  async setChannel({ id, name, urgent }) {
    const manner = urgent ? URGENT : { importance: Notifications.AndroidImportance.DEFAULT };
    await Notifications.setNotificationChannelAsync(id, { name, ...manner });
  },
  requestPermission: async () =>
    (await Notifications.getPermissionsAsync()).status === 'granted' ||
    (await Notifications.requestPermissionsAsync()).status === 'granted',
  token: async () => (await Notifications.getDevicePushTokenAsync()).data || null,
  onArrival(listener) {
    const subscription = Notifications.addNotificationReceivedListener((arrived) => listener(payloadOf(arrived)));
    return () => subscription.remove();
  },
  onTap(listener) {
    const subscription = Notifications.addNotificationResponseReceivedListener(({ notification }) => {
      // The phone keeps every last tap as if it had opened the app.
      Notifications.clearLastNotificationResponse();
      listener(payloadOf(notification));
    });
    return () => subscription.remove();
  },
  takeLaunchTap() {
    const tap = Notifications.getLastNotificationResponse();
    if (!tap) return null;
    Notifications.clearLastNotificationResponse();
    return payloadOf(tap.notification);
  },
};
