import { requireOptionalNativeModule } from 'expo';
import type { HardwareKeys } from './contract';

/** See `modules/hardware-keys`. */
export const HalvorexHardwareKeys: HardwareKeys | null =
  requireOptionalNativeModule<HardwareKeys>('HalvorexHardwareKeys');
