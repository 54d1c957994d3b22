import type { ArEngine } from './contract';

export const threeEngine: ArEngine = {
  name: 'three.js',
  version: '0.188.0',
  // It draws the range, but sees nothing of the room.
  isSupported: async () => false,
};
