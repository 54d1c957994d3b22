import type { BatterySaver } from './contract';

export const batterySaver: BatterySaver = {
  askForExemption: async () => false,
  openSettings: async () => {},
};
