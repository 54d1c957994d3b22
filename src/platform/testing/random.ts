import { randomBytes, randomUUID } from 'node:crypto';
import type { Random } from '#/platform/system/contract';

export const random: Random = { bytes: (count) => new Uint8Array(randomBytes(count)), uuid: () => randomUUID() };
