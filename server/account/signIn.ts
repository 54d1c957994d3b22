import { createHash, timingSafeEqual } from 'node:crypto';
import type { Call, Reply, Routes } from '../http/app';
import { HttpError } from '../http/error';
import { normalEmail, optionalChoice, requiredEmail, requiredPassword, requiredText } from '../http/input';
import { createLimiter } from '../http/limiter';
import { type Account, type Accounts, LANGS, userRecord } from './accounts';
import { type CodePurpose, createCodes } from './codes';
import { hashPassword, isPassword } from './passwords';

interface SignInParts {
  accounts: Accounts;
  clock: () => number;
  /** Stands in for an e-mail. */
  sendCode: (email: string, code: string, purpose: CodePurpose) => void;
  log: (line: string) => void;
  googleTestToken?: string;
}

const GOOGLE_TEST_EMAIL = 'google.tester@halvorex.app';

const sameText = (a: string, b: string) =>
  timingSafeEqual(createHash('sha256').update(a).digest(), createHash('sha256').update(b).digest());

const maskedEmail = (email: string) => email.replace(/^(.).*(?=@)/u, '$1•••');

export function signInRoutes({ accounts, clock, sendCode, log, googleTestToken }: SignInParts): Routes {
  const codes = createCodes(clock);
  const failures = createLimiter(10, 15 * 60_000, clock);
  /** Whoever guesses at an account from elsewhere must not lock its owner out. */
  const guesserOf = ({ address }: Call, email: string) => `${address} ${email}`;
  /** The app's language by the address that is being registered. */
  const registering = new Map<string, string>();

  const enter = (account: Account, { origin }: Call): Reply => ({
    json: { token: accounts.startSession(account), user: userRecord(account, origin) },
  });

  const refuseTaken = (email: string) => {
    if (accounts.byEmail(email)) {
      throw new HttpError(409, 'email_taken', 'This email already has an account. Sign in or recover your password.');
    }
  };

  return {
    'POST /auth/login': async (call) => {
      const email = normalEmail(call.body.email);
      const account = accounts.byEmail(email);
      failures.take(guesserOf(call, email));
      if (!(await isPassword(String(call.body.password ?? ''), account?.passwordHash ?? null)) || !account) {
        throw new HttpError(401, 'invalid_credentials', 'The email or the password is wrong.');
      }
      failures.clear(guesserOf(call, email));
      return enter(account, call);
    },

    // No identity token can be checked without the internet, so the one configured for tests is the only one taken.
    'POST /auth/google': (call) => {
      if (!googleTestToken || !sameText(String(call.body.id_token ?? ''), googleTestToken)) {
        throw new HttpError(401, 'invalid_id_token', 'Google did not confirm this account.');
      }
      const known = accounts.byEmail(GOOGLE_TEST_EMAIL);
      const account = known ?? accounts.create({ email: GOOGLE_TEST_EMAIL, name: 'Google Tester', callsign: 'GOOSE' });
      return enter(account, call);
    },

    'POST /auth/register-start': ({ body, address }) => {
      const email = requiredEmail(body);
      if (body.terms !== true) throw new HttpError(422, 'terms_required', 'You must accept the terms to continue.');
      const lang = optionalChoice(body, 'lang', LANGS) ?? 'en';
      refuseTaken(email);
      sendCode(email, codes.issue('registration', email, address), 'registration');
      registering.set(email, lang);
      return { json: { email_hint: maskedEmail(email) } };
    },

    'POST /auth/register-resend': ({ body, address }) => {
      const email = requiredEmail(body);
      if (!registering.has(email)) {
        throw new HttpError(409, 'not_started', 'This registration has lapsed. Go back and enter your email again.');
      }
      sendCode(email, codes.issue('registration', email, address), 'registration');
      return {};
    },

    'POST /auth/register-verify': ({ body, address }) => {
      codes.confirm('registration', requiredEmail(body), body.code, address);
      return {};
    },

    'POST /auth/register-complete': async (call) => {
      const { body } = call;
      const email = requiredEmail(body);
      const passwordHash = await hashPassword(requiredPassword(body));
      const fields = {
        callsign: requiredText(body, 'callsign', 'The alias', 40),
        name: requiredText(body, 'name', 'The name'),
        country: requiredText(body, 'country', 'The country'),
      };
      codes.confirm('registration', email, body.code, call.address);
      refuseTaken(email);
      codes.spend('registration', email);
      const lang = registering.get(email);
      registering.delete(email);
      return enter(accounts.create({ email, passwordHash, lang, ...fields }), call);
    },

    // The answers are the same for an address without an account, so that nobody can ask who has one.
    'POST /auth/recover-start': ({ body, address }) => {
      const email = requiredEmail(body);
      const code = codes.issue('recovery', email, address);
      if (accounts.byEmail(email)) sendCode(email, code, 'recovery');
      else log(`No account for ${email}: no recovery code sent.`);
      return { json: { email_hint: maskedEmail(email) } };
    },

    'POST /auth/recover-verify': ({ body, address }) => {
      codes.confirm('recovery', requiredEmail(body), body.code, address);
      return {};
    },

    'POST /auth/recover-reset': async (call) => {
      const email = requiredEmail(call.body);
      const passwordHash = await hashPassword(requiredPassword(call.body));
      codes.confirm('recovery', email, call.body.code, call.address);
      codes.spend('recovery', email);
      const account = accounts.byEmail(email);
      if (!account) throw new HttpError(422, 'code_expired', 'This code has expired. Ask for a new one.');
      account.passwordHash = passwordHash;
      failures.clear(guesserOf(call, email));
      accounts.endSessionsOf(account);
      return enter(account, call);
    },

    'POST /auth/logout': accounts.member((_account, { token }) => {
      accounts.endSession(token);
      return {};
    }),
  };
}
