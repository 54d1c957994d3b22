import { getRandomValues, randomUUID } from 'expo-crypto';
import type { Random } from './contract';

// Not the package's `getRandomBytes`: in a development build that one falls back to Math.random.
export const random: Random = {
  bytes: (count) => getRandomValues(new Uint8Array(count)),
  uuid: randomUUID,
};
