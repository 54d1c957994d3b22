import * as ExpoLocation from 'expo-location';
import type { Location } from './contract';
import { toPosition } from './position';

/** Asks for Google's more accurate location at first. Whoever declines still has the satellites. */
const evenWithoutGoogle = <Result>(request: (mayShowUserSettingsDialog: boolean) => Promise<Result>) =>
  request(true).catch(() => request(false));

export const location: Location = {
  requestPermission: async () => (await ExpoLocation.requestForegroundPermissionsAsync()).granted,
  hasPermission: async () => (await ExpoLocation.getForegroundPermissionsAsync()).granted,
  isPrecise: async () => (await ExpoLocation.getForegroundPermissionsAsync()).android?.accuracy === 'fine',
  current: () =>
    evenWithoutGoogle((mayShowUserSettingsDialog) =>
      ExpoLocation.getCurrentPositionAsync({ accuracy: ExpoLocation.Accuracy.Balanced, mayShowUserSettingsDialog }),
    ).then(toPosition),
  lastKnown: () => ExpoLocation.getLastKnownPositionAsync().then((fix) => fix && toPosition(fix)),
  async watch({ intervalMs, distanceM }, listener) {
    const options = { accuracy: ExpoLocation.Accuracy.High, timeInterval: intervalMs, distanceInterval: distanceM };
    const subscription = await evenWithoutGoogle((mayShowUserSettingsDialog) =>
      ExpoLocation.watchPositionAsync({ ...options, mayShowUserSettingsDialog }, (fix) => listener(toPosition(fix))),
    );
    return () => subscription.remove();
  },
  async countryOf({ latitude, longitude }) {
    const [place] = await ExpoLocation.reverseGeocodeAsync({ latitude, longitude });
    return place?.isoCountryCode ?? null;
  },
};
