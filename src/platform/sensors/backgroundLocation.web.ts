import type { BackgroundLocation } from './contract';

export const backgroundLocation: BackgroundLocation = {
  isAvailable: false,
  hasPermission: async () => false,
  requestPermission: async () => false,
  defineTask() {},
  start: () => Promise.reject(new Error('A page gets no positions in the background')),
  stop: async () => {},
  isRunning: async () => false,
};
