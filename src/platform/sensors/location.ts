import * as ExpoLocation from 'expo-location';
import type { Location } from './contract';
import { toPosition } from './position';

export const location: Location = {
  requestPermission: async () => (await ExpoLocation.requestForegroundPermissionsAsync()).granted,
  hasPermission: async () => (await ExpoLocation.getForegroundPermissionsAsync()).granted,
  current: () => ExpoLocation.getCurrentPositionAsync({ accuracy: ExpoLocation.Accuracy.Balanced }).then(toPosition),
  lastKnown: () => ExpoLocation.getLastKnownPositionAsync().then((fix) => fix && toPosition(fix)),
  async watch({ intervalMs, distanceM }, listener) {
    const options = { accuracy: ExpoLocation.Accuracy.High, timeInterval: intervalMs, distanceInterval: distanceM };
    const subscription = await ExpoLocation.watchPositionAsync(options, (fix) => listener(toPosition(fix)));
    return () => subscription.remove();
  },
  async countryOf({ latitude, longitude }) {
    const [place] = await ExpoLocation.reverseGeocodeAsync({ latitude, longitude });
    return place?.isoCountryCode ?? null;
  },
};
