import { createHash, randomBytes, randomUUID } from 'node:crypto';
import type { Call, Handler, Reply } from '../http/app';
import { HttpError } from '../http/error';
import { removeWhere, type Store } from '../store';

export const LANGS = 'en es de ja fr it pl pt zh-Hant cs sv fi da no ko ru'.split(' ');

export interface Account {
  id: string;
  email: string;
  /** Null for accounts that sign in with Google only. */
  passwordHash: string | null;
  name: string;
  callsign: string;
  role: 'operator' | 'organizer' | 'referee';
  membership: 'member' | 'captain' | 'organizer';
  team: { name: string } | null;
  /** Name of the picture's file. */
  avatar: string | null;
  lang: string;
  units: 'metric' | 'imperial';
  country: string;
  region: string;
  city: string;
  phone: string;
  birthdate: string;
  /** Never sent back to the app: for the staff of a game day. */
  reserved: Record<string, string>;
}

interface Session {
  tokenHash: string;
  accountId: string;
}

export type NewAccount = Pick<Account, 'email' | 'name' | 'callsign'> & Partial<Account>;

const hashToken = (token: string) => createHash('sha256').update(token).digest('hex');

export function openAccounts(store: Store) {
  const accounts = store.list<Account>('accounts');
  const sessions = store.list<Session>('sessions');

  function signedIn(call: Call): Account {
    const session = call.token && sessions.find(({ tokenHash }) => tokenHash === hashToken(call.token as string));
    const account = session && accounts.find(({ id }) => id === session.accountId);
    if (!account) throw new HttpError(401, 'unauthenticated', 'Sign in to continue.');
    return account;
  }

  return {
    byEmail: (email: string) => accounts.find((account) => account.email === email),
    byId: (id: string) => accounts.find((account) => account.id === id),
    /** Counts from 1, and stays: no account is ever removed. */
    serialOf: (account: Account) => accounts.indexOf(account) + 1,
    create(fields: NewAccount): Account {
      const account: Account = {
        id: randomUUID(),
        passwordHash: null,
        role: 'operator',
        membership: 'member',
        team: null,
        avatar: null,
        // The phone's own, until its player chooses one.
        lang: '',
        units: 'metric',
        country: '',
        region: '',
        city: '',
        phone: '',
        birthdate: '',
        reserved: {},
        ...fields,
      };
      accounts.push(account);
      return account;
    },
    startSession(account: Account): string {
      const token = randomBytes(32).toString('base64url');
      sessions.push({ tokenHash: hashToken(token), accountId: account.id });
      return token;
    },
    endSession: (token: string | null) =>
      removeWhere(sessions, ({ tokenHash }) => tokenHash === hashToken(token ?? '')),
    endSessionsOf: (account: Account) => removeWhere(sessions, ({ accountId }) => accountId === account.id),
    /** Lets only signed-in callers through. */
    member:
      (handle: (account: Account, call: Call) => Reply | Promise<Reply>): Handler =>
      (call) =>
        handle(signedIn(call), call),
  };
}

export type Accounts = ReturnType<typeof openAccounts>;

/** The account as the app sees it. */
export function userRecord(account: Account, origin: string) {
  const { passwordHash: _hash, reserved: _reserved, avatar, ...user } = account;
  return { ...user, avatar: avatar && `${origin}/avatars/${avatar}` };
}
