import * as Device from 'expo-device';
import { Platform } from 'react-native';
import type { DeviceFacts } from './contract';

export const device: DeviceFacts = {
  os: 'android',
  osVersion: Device.osVersion,
  apiLevel: typeof Platform.Version === 'number' ? Platform.Version : null,
  model: Device.modelName,
  totalMemoryBytes: Device.totalMemory,
  cpuArchitectures: Device.supportedCpuArchitectures ?? [],
};
