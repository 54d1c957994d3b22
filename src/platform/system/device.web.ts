import type { DeviceFacts } from './contract';

const browser: Navigator & { deviceMemory?: number } = navigator;
const memoryGb = browser.deviceMemory;

export const device: DeviceFacts = {
  os: 'web',
  osVersion: browser.userAgent.match(/(?:Chrome|Firefox|Version)\/\d+/)?.[0].replace('/', ' ') ?? null,
  apiLevel: null,
  model: null,
  totalMemoryBytes: memoryGb === undefined ? null : memoryGb * 2 ** 30,
  cpuArchitectures: [],
};
