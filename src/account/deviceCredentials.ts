import { bytesToHex } from '@noble/hashes/utils.js';
import { conf } from '#/core/conf';
import { trustedRecord } from '#/core/schema';
import { asFlag, asJson, asText, stored } from '#/core/stored';
import { biometrics } from '#/platform/identity/biometrics';
import { googleAccount } from '#/platform/identity/googleAccount';
import { random } from '#/platform/system/random';
import { deriveHash, type KdfParams } from './passwordHash';
import { type User, userSchema } from './user';

export const TOKEN_KEY = 'halvorex.token';

// A storage failure must never keep anyone from signing in or out.
const storedToken = stored(TOKEN_KEY, asText);
const storedUser = stored('halvorex.user', asJson(userSchema, null));
const verifier = stored('halvorex.localcred', asJson(trustedRecord<LocalCredential>(), null));
const biometricEnabled = stored('halvorex.biometric', asFlag);
const biometricOffered = stored('halvorex.biometric.offered', asFlag);

/** Tells whether the session that a piece of work began in is still the one that runs. */
export type SessionCheck = () => boolean;

/** Storage that can't be read counts as empty. Without its token on the device a session holds until the app closes. */
export const readToken = storedToken.read;
export const saveToken = (token: string | null, isCurrent?: SessionCheck) =>
  token === null ? storedToken.write(null) : storedToken.write(token, isCurrent);

export const getCachedUser = storedUser.read;
export const cacheUser = (user: User, isCurrent?: SessionCheck) => storedUser.write(user, isCurrent);
export const clearCachedUser = () => storedUser.write(null);

interface LocalCredential {
  userId: User['id'];
  email: string;
  salt: string;
  hash: string;
  params: KdfParams;
}

export const sameEmail = (a: string, b: string) => a.trim().toLowerCase() === b.trim().toLowerCase();

/** Keeps what an offline sign-in is tested against. The password itself is never stored. */
export async function setLocalPassword(user: User, password: string, isCurrent?: SessionCheck): Promise<void> {
  try {
    const { saltBytes, ...params } = conf.security.kdf;
    const salt = bytesToHex(random.bytes(saltBytes));
    const hash = await deriveHash(password, salt, params);
    const credential: LocalCredential = { userId: user.id, email: user.email, salt, hash, params };
    await verifier.write(credential, isCurrent);
  } catch {}
}

export async function verifyLocalPassword(email: string, password: string): Promise<boolean> {
  try {
    const known = await verifier.read();
    if (!known || !sameEmail(known.email, email)) return false;
    return timingSafeEqualHex(await deriveHash(password, known.salt, known.params), known.hash);
  } catch {
    return false;
  }
}

export const clearLocalCredential = () => verifier.write(null);

/** Takes as long for a near miss as for a wild guess. */
function timingSafeEqualHex(a: string, b: string): boolean {
  if (a.length !== b.length) return false;
  let difference = 0;
  for (let index = 0; index < a.length; index++) difference |= a.charCodeAt(index) ^ b.charCodeAt(index);
  return difference === 0;
}

export const isAvailable = () => biometrics.isAvailable().catch(() => false);
export const isEnabled = biometricEnabled.read;
export const setEnabled = (on: boolean) => biometricEnabled.write(on);
export const wasOffered = biometricOffered.read;
export const setOffered = (on: boolean) => biometricOffered.write(on);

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
