import * as v from 'valibot';
import { ApiError, api, getAuthToken, isAuthError, setAuthToken } from '#/core/api';
import { orNull } from '#/core/schema';
import type { Lang, Units } from '#/i18n/languages';
import { appendFile } from '#/platform/storage/formFile';
import {
  cacheUser,
  clearCachedUser,
  clearLocalCredential,
  readToken,
  type SessionCheck,
  saveToken,
  setLocalPassword,
} from './deviceCredentials';
import { runLastCall } from './signOutJobs';
import { type User, userSchema } from './user';

type ProfileText =
  | 'callsign'
  | 'birthdate'
  | 'phone'
  | 'country'
  | 'region'
  | 'city'
  | 'emergency_contact_name'
  | 'emergency_contact_phone'
  | 'blood_type'
  | 'medical_notes';

/** What a change of the profile sends. Null clears a value, and what is left out stays. */
export interface ProfileFields extends Partial<Record<ProfileText, string | null>> {
  name?: string;
  lang?: Lang;
  units?: Units;
  organizer?: { org_name?: string | null; bio?: string | null };
}

const tokenAnswer = v.object({ token: v.pipe(v.string(), v.nonEmpty()), user: userSchema });

/** A hotspot's gate or a broken proxy answers 200 too. That counts as no answer. */
function usable<Answer>(schema: v.GenericSchema<unknown, Answer>, answer: unknown): Answer {
  const result = v.safeParse(schema, answer);
  if (result.success) return result.output;
  throw new ApiError('err_network', 0, 'The answer holds no user');
}

// Answers can arrive after their session has ended. Each sign-in and sign-out starts a new one, and what belongs to an
// older one is dropped.
let session = 0;

export function sessionCheck(): SessionCheck {
  const mine = session;
  return () => mine === session;
}

async function enter(answer: unknown, password?: string): Promise<User> {
  const { token, user } = usable(tokenAnswer, answer);
  session += 1;
  const isCurrent = sessionCheck();
  setAuthToken(token);
  await saveToken(token, isCurrent);
  await cacheUser(user, isCurrent);
  if (password !== undefined) void setLocalPassword(user, password, isCurrent);
  return user;
}

async function userOf(answer: Promise<unknown>): Promise<User> {
  const isCurrent = sessionCheck();
  const user = usable(userSchema, await answer);
  await cacheUser(user, isCurrent);
  return user;
}

export const signIn = async (email: string, password: string) =>
  enter(await api.post('/auth/login', { email, password }), password);

export const signInWithGoogle = async (idToken: string) => enter(await api.post('/auth/google', { id_token: idToken }));

/** A code that the server may have taken, as the answer did not come. */
let codeInDoubt: string | undefined;

/**
 * The last step of a registration or a recovery. If only the answer to an earlier try got lost, the server has done it and
 * refuses the spent code. Then the new password signs in.
 */
async function finish(path: string, fields: Pick<Registration, 'email' | 'code' | 'password'>): Promise<User> {
  const { email, code, password } = fields;
  try {
    return await enter(await api.post(path, fields), password);
  } catch (failure) {
    const refused = failure instanceof ApiError && failure.status >= 400 && failure.status < 500;
    if (!refused) codeInDoubt = code;
    // Any other refusal means what it says, and sign-ins that fail are counted against the account.
    if (!refused || code !== codeInDoubt) throw failure;
    return signIn(email, password).catch((error) => {
      if (isAuthError(error)) codeInDoubt = undefined;
      throw failure;
    });
  }
}

/** The masked address that a code was sent to, where the server tells it. */
const hintOf = (answer: unknown) => v.parse(orNull(v.object({ email_hint: v.string() })), answer)?.email_hint;

export const registerStart = async (email: string, lang: Lang) =>
  hintOf(await api.post('/auth/register-start', { email, terms: true, lang }));
export const registerResend = (email: string) => api.post('/auth/register-resend', { email });
export const registerVerify = (email: string, code: string) => api.post('/auth/register-verify', { email, code });

export interface Registration {
  email: string;
  code: string;
  password: string;
  callsign: string;
  name: string;
  country: string;
}

export const registerComplete = (fields: Registration) => finish('/auth/register-complete', fields);

export async function fetchTerms(): Promise<string> {
  const answer = await api.get('/legal/terms').catch(() => null);
  return v.parse(orNull(v.object({ terms: v.string() })), answer)?.terms ?? '';
}

export const recoverStart = async (email: string) => hintOf(await api.post('/auth/recover-start', { email }));
export const recoverVerify = (email: string, code: string) => api.post('/auth/recover-verify', { email, code });
export const recoverReset = (fields: Pick<Registration, 'email' | 'code' | 'password'>) =>
  finish('/auth/recover-reset', fields);

/** The server forgets the token. */
export const logOut = (token: string) => api.post('/auth/logout', null, token);

/** Waits for the device alone: the app may be closed long before a slow server answers. */
export async function signOut(): Promise<void> {
  const token = getAuthToken();
  if (token) {
    runLastCall()
      .then(() => logOut(token))
      .catch(() => {});
  }
  await forceSignOut();
}

export async function forceSignOut(): Promise<void> {
  session += 1;
  setAuthToken(null);
  // All at once: a sign-in that follows right away must find its place after them.
  await Promise.all([saveToken(null), clearCachedUser(), clearLocalCredential()]);
}

export const me = () => userOf(api.get('/me'));
export const updateProfile = (fields: ProfileFields) => userOf(api.patch('/me/profile', fields));
export const removeAvatar = () => userOf(api.del('/me/avatar'));

export async function uploadAvatar(uri: string): Promise<User> {
  const form = new FormData();
  await appendFile(form, 'avatar', { uri, name: 'avatar.webp', mimeType: 'image/webp' });
  return userOf(api.upload('/me/avatar', form));
}

/** The stored token, which the REST client sends from now on. */
export async function getStoredToken(): Promise<string | null> {
  const token = await readToken();
  setAuthToken(token);
  return token;
}
