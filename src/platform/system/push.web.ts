import type { Push } from './contract';

const never = () => () => {};

export const push: Push = {
  provider: 'none',
  isAvailable: () => false,
  absenceNote: 'A browser gets no push notifications. Your choices apply to the app on your phone.',
  setChannel: async () => {},
  requestPermission: async () => false,
  token: async () => null,
  onArrival: never,
  onTap: never,
  takeLaunchTap: () => null,
};
