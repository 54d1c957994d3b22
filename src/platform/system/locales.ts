import { getLocales } from 'expo-localization';
import { Appearance } from 'react-native';
import type { Locales } from './contract';

// Both packages read the browser's own settings too, so this module serves both platforms.
export const locales: Locales = {
  preferred: () =>
    getLocales().map(({ languageCode, languageTag, regionCode }) => ({ languageCode, languageTag, regionCode })),
  colorScheme() {
    const scheme = Appearance.getColorScheme();
    return scheme === 'dark' || scheme === 'light' ? scheme : null;
  },
};
