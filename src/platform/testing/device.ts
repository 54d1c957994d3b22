import type { DeviceFacts } from '#/platform/system/contract';

export const device: DeviceFacts = {
  os: 'android',
  osVersion: '16',
  apiLevel: 36,
  model: 'Test phone',
  totalMemoryBytes: 8 * 2 ** 30,
  cpuArchitectures: ['arm64-v8a'],
};
