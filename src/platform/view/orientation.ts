import { lockAsync, OrientationLock } from 'expo-screen-orientation';
import type { Orientation } from './contract';

export const orientation: Orientation | null = {
  lockPortrait: () => lockAsync(OrientationLock.PORTRAIT_UP),
  lockLandscape: () => lockAsync(OrientationLock.LANDSCAPE),
};
