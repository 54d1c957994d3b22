import Constants from 'expo-constants';
import { startActivityAsync } from 'expo-intent-launcher';
import { Linking } from 'react-native';
import type { BatterySaver } from './contract';

export const batterySaver: BatterySaver = {
  async askForExemption() {
    const packageName = Constants.expoConfig?.android?.package;
    if (!packageName) return false;
    await startActivityAsync('android.settings.REQUEST_IGNORE_BATTERY_OPTIMIZATIONS', {
      data: `package:${packageName}`,
    });
    return true;
  },
  openSettings: () => Linking.sendIntent('android.settings.IGNORE_BATTERY_OPTIMIZATION_SETTINGS'),
};
