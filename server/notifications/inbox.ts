/*
 * Serves each account its notifications, registered phones and notification preferences, kept in
 * three lists of the store that the handlers search and change in place. Notifications come in
 * through notify; members then page through them, mark them read and report their delivery. Each
 * handler works on the entries of the account that accounts.member hands it, except that
 * registering a phone removes its token from whichever account had it.
 */
import { randomUUID } from 'node:crypto';
import type { Account, Accounts } from '../account/accounts';
import type { JsonRecord, Routes } from '../http/app';
import { HttpError } from '../http/error';
import { isRecord, requiredText } from '../http/input';
import { removeWhere, type Store } from '../store';

interface Notification {
  id: number;
  accountId: string;
  uuid: string;
  type: string;
  category: string;
  severity: string;
  title: string;
  body: string;
  data: JsonRecord;
  created_at: string;
  read_at: string | null;
  seen_at: string | null;
  /** When a phone said that the push had come. */
  deliveredAt?: string;
}

type NewNotification = Pick<Notification, 'type' | 'category' | 'severity' | 'title' | 'body' | 'data' | 'created_at'>;

interface Device {
  accountId: string;
  token: string;
}

const PUSH_PROVIDER = 'fcm';

interface Preferences {
  accountId: string;
  channels: Record<string, boolean>;
  topics: Record<string, boolean>;
}

const allOn = (names: string) => Object.fromEntries(names.split(' ').map((name) => [name, true]));

const pushToken = (body: JsonRecord) => requiredText(body, 'token', 'The push token', 4096);

/**
 * A missing, zero or unreadable number becomes 0, which the list route takes as not given.
 */
const cursor = (query: URLSearchParams, name: string) => Number(query.get(name)) || 0;

/** Takes over only the flags that exist. */
function changeFlags(flags: Record<string, boolean>, changes: unknown) {
  if (!isRecord(changes)) return;
  for (const name of Object.keys(flags)) {
    const value = changes[name];
    if (typeof value === 'boolean') flags[name] = value;
  }
}

export function openNotifications(store: Store, accounts: Accounts, clock: () => number) {
  const notifications = store.list<Notification>('notifications');
  const devices = store.list<Device>('devices');
  const preferences = store.list<Preferences>('preferences');

  const inboxOf = (account: Account) => notifications.filter(({ accountId }) => accountId === account.id);

  // Notifications already read may be passed too: ??= keeps their first times, so repeating the
  // call changes nothing. Reading one also counts as having seen it.
  const markRead = (unread: Notification[]) => {
    const now = new Date(clock()).toISOString();
    for (const notification of unread) {
      notification.read_at ??= now;
      notification.seen_at ??= now;
    }
    return {};
  };

  // The first call for an account stores a set with every flag on. The stored object itself is
  // returned, so changes to its flags last.
  function preferencesOf({ id }: Account): Preferences {
    const known = preferences.find(({ accountId }) => accountId === id);
    if (known) return known;
    const fresh = {
      accountId: id,
      channels: allOn('push email'),
      topics: allOn('mission phase referee event broadcast recruiting'),
    };
    preferences.push(fresh);
    return fresh;
  }

  const routes: Routes = {
    'GET /notifications': accounts.member((account, { query }) => {
      const inbox = inboxOf(account);
      const afterId = cursor(query, 'after_id');
      const beforeId = cursor(query, 'before_id') || Number.POSITIVE_INFINITY;
      // Without a limit, or with 0, it is 30; 500 becomes 100 and -5 becomes 1.
      const limit = Math.min(Math.max(cursor(query, 'limit') || 30, 1), 100);
      // Both bounds are exclusive. With ids 1 to 50 and a limit of 30, no cursor gives 50 down to
      // 21, while after_id=10 gives 40 down to 11.
      const wanted = inbox.filter(
        ({ id, read_at }) => id > afterId && id < beforeId && !(query.get('unread') === '1' && read_at),
      );
      // A caller that catches up goes forward page by page, so it needs the oldest of the new ones first.
      const page = (afterId ? wanted.slice(0, limit) : wanted.slice(-limit)).reverse();
      // The page runs from newest to oldest, so its last entry is the oldest. An empty page gives
      // 0, which is below every id, and has_more_before turns out false.
      const oldest = page.at(-1)?.id ?? 0;
      return {
        json: {
          data: page.map(({ accountId: _account, deliveredAt: _delivered, ...notification }) => notification),
          meta: {
            total: inbox.length,
            limit,
            has_more_before: inbox.some(({ id }) => id < oldest),
            unread_count: inbox.filter(({ read_at }) => !read_at).length,
          },
        },
      };
    }),
    'POST /notifications/read-all': accounts.member((account) => markRead(inboxOf(account))),
    'POST /notifications/:id/read': accounts.member((account, { params }) =>
      markRead(inboxOf(account).filter(({ id }) => String(id) === params.id)),
    ),
    'POST /notifications/:uuid/delivered': accounts.member((account, { params }) => {
      // Searching just the caller's inbox makes the uuid of another account's notification a 404
      // as well.
      const notification = inboxOf(account).find(({ uuid }) => uuid === params.uuid);
      if (!notification) throw new HttpError(404, 'not_found', 'There is no such notification.');
      notification.deliveredAt ??= new Date(clock()).toISOString();
      return {};
    }),

    'POST /me/devices': accounts.member((account, { body }) => {
      const token = pushToken(body);
      if (body.platform !== 'android' || body.provider !== PUSH_PROVIDER) {
        throw new HttpError(422, 'invalid_provider', 'The server does not know that push service.');
      }
      // A phone belongs to whoever signed in on it last, or it would go on showing the messages of the one before.
      removeWhere(devices, (device) => device.token === token);
      devices.push({ accountId: account.id, token });
      return {};
    }),
    'DELETE /me/devices': accounts.member((account, { body }) => {
      const token = pushToken(body);
      // Both must match, so a phone that has since moved to another account stays registered
      // there.
      removeWhere(devices, (device) => device.accountId === account.id && device.token === token);
      return {};
    }),

    'GET /me/notification-preferences': accounts.member((account) => {
      const { channels, topics } = preferencesOf(account);
      return { json: { preferences: { channels, topics } } };
    }),
    'PATCH /me/notification-preferences': accounts.member((account, { body }) => {
      // These are the stored objects, not copies, so changeFlags updates the preferences
      // themselves and the answer shows the result.
      const { channels, topics } = preferencesOf(account);
      changeFlags(channels, body.channels);
      changeFlags(topics, body.topics);
      return { json: { preferences: { channels, topics } } };
    }),
  };

  return {
    routes,
    notify(account: Account, notification: NewNotification) {
      // One above the id of the last entry, or 1 in an empty list. This and the paging count on
      // the list staying in order of id.
      const id = (notifications.at(-1)?.id ?? 0) + 1;
      const uuid = randomUUID();
      const data = { ...notification.data, type: notification.type, uuid };
      // data has to follow the spread, which would otherwise put back the caller's data without
      // the type and uuid added above.
      notifications.push({ id, accountId: account.id, uuid, read_at: null, seen_at: null, ...notification, data });
    },
  };
}

export type Notifications = ReturnType<typeof openNotifications>;
