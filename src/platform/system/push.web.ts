import type { Push } from './contract';

const never = () => () => {};

export const push: Push = {
  provider: 'none',
  isAvailable: () => false,
  setChannel: async () => {},
  requestPermission: async () => false,
  token: async () => null,
  onArrival: never,
  onTap: never,
  takeLaunchTap: () => null,
};
