import type { Location, Position } from './contract';

let last: Position | null = null;

const permission = async () => (await navigator.permissions.query({ name: 'geolocation' })).state;

const fix = () =>
  new Promise<Position>((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(
      ({ coords, timestamp }) => {
        last = {
          latitude: coords.latitude,
          longitude: coords.longitude,
          altitude: coords.altitude,
          accuracy: coords.accuracy,
          at: timestamp,
        };
        resolve(last);
      },
      reject,
      { timeout: 20_000, maximumAge: 10_000 },
    ),
  );

export const location: Location = {
  // Browsers ask together with the first fix.
  requestPermission: () =>
    fix().then(
      () => true,
      async (error: GeolocationPositionError) => error.code !== error.PERMISSION_DENIED,
    ),
  hasPermission: async () => (await permission()) === 'granted',
  current: fix,
  lastKnown: async () => last,
  // Turning a position into a country would need an outside service.
  countryOf: async () => null,
};
