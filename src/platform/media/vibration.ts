import { Vibration as Motor } from 'react-native';
import type { Vibration } from './contract';

export const vibration: Vibration = {
  vibrate: (pattern) => Motor.vibrate(pattern),
  cancel: () => Motor.cancel(),
};
