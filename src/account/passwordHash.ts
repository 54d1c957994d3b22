import { scryptAsync } from '@noble/hashes/scrypt.js';
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js';

export interface KdfParams {
  N: number;
  r: number;
  p: number;
  dkLen: number;
}

/**
 * On a phone a hash takes seconds, on the thread that draws, so a timer gives the screens their turn after each slice.
 * Android runs timers once a frame: a longer slice would drop frames, a shorter one prolong an offline sign-in.
 */
const SLICE_MS = 10;

export const deriveHash = async (password: string, salt: string, params: KdfParams) =>
  bytesToHex(await scryptAsync(password, hexToBytes(salt), { ...params, asyncTick: SLICE_MS }));
