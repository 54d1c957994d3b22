import { setStringAsync } from 'expo-clipboard';
import type { Clipboard } from './contract';

// The package writes through the browser's clipboard too, so this module serves both platforms.
export const clipboard: Clipboard = {
  async copy(text) {
    if (!(await setStringAsync(text))) throw new Error('The text was not copied');
  },
};
