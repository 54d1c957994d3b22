import * as ExpoLocation from 'expo-location';
import type { Location, Position } from './contract';

const toPosition = (fix: ExpoLocation.LocationObject | null): Position | null =>
  fix && {
    latitude: fix.coords.latitude,
    longitude: fix.coords.longitude,
    altitude: fix.coords.altitude,
    accuracy: fix.coords.accuracy,
    at: fix.timestamp,
  };

export const location: Location = {
  requestPermission: async () => (await ExpoLocation.requestForegroundPermissionsAsync()).granted,
  hasPermission: async () => (await ExpoLocation.getForegroundPermissionsAsync()).granted,
  current: () => ExpoLocation.getCurrentPositionAsync({ accuracy: ExpoLocation.Accuracy.Balanced }).then(toPosition),
  lastKnown: () => ExpoLocation.getLastKnownPositionAsync().then(toPosition),
  async countryOf({ latitude, longitude }) {
    const [place] = await ExpoLocation.reverseGeocodeAsync({ latitude, longitude });
    return place?.isoCountryCode ?? null;
  },
};
