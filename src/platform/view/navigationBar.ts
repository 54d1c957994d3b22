import { setVisibilityAsync } from 'expo-navigation-bar';
import type { SetNavBarHidden } from './contract';

// `NavigationBar.setHidden` skips a value that it has set before, though the system has shown the bar again since.
export const setNavBarHidden: SetNavBarHidden = (hidden) => {
  setVisibilityAsync(hidden ? 'hidden' : 'visible').catch(() => {});
};
