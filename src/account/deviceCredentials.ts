import { scryptAsync } from '@noble/hashes/scrypt.js';
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js';
import { conf } from '#/core/conf';
import { runExclusive } from '#/core/exclusive';
import { biometrics } from '#/platform/identity/biometrics';
import { googleAccount } from '#/platform/identity/googleAccount';
import { secureStorage } from '#/platform/storage/secureStorage';
import { random } from '#/platform/system/random';
import type { User } from './user';

export const TOKEN_KEY = 'halvorex.token';
const USER = 'halvorex.user';
const VERIFIER = 'halvorex.localcred';
const BIOMETRIC = 'halvorex.biometric';
const OFFERED = 'halvorex.biometric.offered';

/** Tells whether the session that a piece of work began in is still the one that runs. */
export type SessionCheck = () => boolean;
const always: SessionCheck = () => true;

// A storage failure must never keep anyone from signing in or out. The calls for one key keep their order, so that a
// slow write can't bring back what a sign-out has deleted, nor a read find it.
const read = (key: string) => runExclusive(key, () => secureStorage.get(key)).catch(() => null);
const write = (key: string, value: string | null, isCurrent = always) =>
  runExclusive(key, async () => {
    if (value === null) await secureStorage.remove(key);
    else if (isCurrent()) await secureStorage.set(key, value);
  }).catch(() => {});

/** Storage that can't be read counts as empty. Without its token on the device a session holds until the app closes. */
export const readToken = async () => (await read(TOKEN_KEY)) || null;
export const saveToken = (token: string | null, isCurrent?: SessionCheck) => write(TOKEN_KEY, token, isCurrent);

export const cacheUser = (user: User, isCurrent?: SessionCheck) => write(USER, JSON.stringify(user), isCurrent);
export const clearCachedUser = () => write(USER, null);

export async function getCachedUser(): Promise<User | null> {
  try {
    return JSON.parse((await read(USER)) || 'null');
  } catch {
    return null;
  }
}

interface KdfParams {
  N: number;
  r: number;
  p: number;
  dkLen: number;
}

interface LocalCredential {
  userId: User['id'];
  email: string;
  salt: string;
  hash: string;
  params: KdfParams;
}

export const sameEmail = (a: string, b: string) => a.trim().toLowerCase() === b.trim().toLowerCase();

const deriveHash = async (password: string, salt: string, params: KdfParams) =>
  bytesToHex(await scryptAsync(password, hexToBytes(salt), params));

/** Keeps what an offline sign-in is tested against. The password itself is never stored. */
export async function setLocalPassword(user: User, password: string, isCurrent?: SessionCheck): Promise<void> {
  try {
    const { saltBytes, ...params } = conf.security.kdf;
    const salt = bytesToHex(random.bytes(saltBytes));
    const hash = await deriveHash(password, salt, params);
    const credential: LocalCredential = { userId: user.id, email: user.email, salt, hash, params };
    await write(VERIFIER, JSON.stringify(credential), isCurrent);
  } catch {}
}

export async function verifyLocalPassword(email: string, password: string): Promise<boolean> {
  try {
    const stored: LocalCredential | null = JSON.parse((await read(VERIFIER)) || 'null');
    if (!stored || !sameEmail(stored.email, email)) return false;
    return timingSafeEqualHex(await deriveHash(password, stored.salt, stored.params), stored.hash);
  } catch {
    return false;
  }
}

export const clearLocalCredential = () => write(VERIFIER, null);

/** Takes as long for a near miss as for a wild guess. */
function timingSafeEqualHex(a: string, b: string): boolean {
  if (a.length !== b.length) return false;
  let difference = 0;
  for (let index = 0; index < a.length; index++) difference |= a.charCodeAt(index) ^ b.charCodeAt(index);
  return difference === 0;
}

export const isAvailable = () => biometrics.isAvailable().catch(() => false);
export const isEnabled = async () => (await read(BIOMETRIC)) === '1';
export const setEnabled = (on: boolean) => write(BIOMETRIC, on ? '1' : null);
export const wasOffered = async () => (await read(OFFERED)) === '1';
export const setOffered = (on: boolean) => write(OFFERED, on ? '1' : null);

export const authenticate = ({ promptMessage, cancelLabel }: { promptMessage: string; cancelLabel: string }) =>
  biometrics.authenticate({ message: promptMessage, cancelLabel }).catch(() => false);

export const googleSsoAvailable = () => googleAccount.isAvailable();

/** Throws when Google's sign-in itself fails. */
export async function googleGetIdToken(): Promise<{ idToken: string } | 'cancelled'> {
  const idToken = await googleAccount.signIn();
  return idToken ? { idToken } : 'cancelled';
}

export async function googleSignOutNative(): Promise<void> {
  if (googleSsoAvailable()) await googleAccount.signOut().catch(() => {});
}
