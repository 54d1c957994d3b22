import type { SecureStorage } from '#/platform/storage/contract';

const values = new Map<string, string>();

export const secureStorage: SecureStorage & { clear(): void } = {
  get: async (key) => values.get(key) ?? null,
  set: async (key, value) => void values.set(key, value),
  remove: async (key) => void values.delete(key),
  clear: () => values.clear(),
};
