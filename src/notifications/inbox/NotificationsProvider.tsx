import { createContext, type ReactNode, useCallback, useContext, useEffect, useMemo, useRef, useState } from 'react';
import { useSession } from '#/account/session';
import { logError } from '#/core/diagnostics/log';
import { badges } from '#/core/navigation/badges';
import { keepOnlyFor } from '#/notifications/mirror';
import { setForegroundHandler } from '#/notifications/push/push';
import { appState } from '#/platform/system/appState';
import * as sync from './inboxSync';
import type { InboxNotification } from './inboxTable';

const OWNER_KEY = 'halvorex.notifs.owner';

interface InboxState {
  /** Newest first. */
  items: InboxNotification[];
  unread: number;
  loading: boolean;
  /** The server has notifications that are older than the oldest here. */
  hasMoreBefore: boolean;
}

export interface InboxContext extends InboxState {
  refresh(): Promise<void>;
  loadOlder(): Promise<void>;
  markRead(id: number): Promise<void>;
  markAllRead(): Promise<void>;
}

const EMPTY: InboxState = { items: [], unread: 0, loading: false, hasMoreBefore: false };
const nothing = async () => {};

const Context = createContext<InboxContext>({
  ...EMPTY,
  refresh: nothing,
  loadOlder: nothing,
  markRead: nothing,
  markAllRead: nothing,
});

export const useNotifications = () => useContext(Context);

export function NotificationsProvider({ children, enabled = true }: { children: ReactNode; enabled?: boolean }) {
  const userId = useSession().user?.id;
  const [state, setState] = useState<InboxState>({ ...EMPTY, loading: true });
  const change = useCallback((fields: Partial<InboxState>) => setState((now) => ({ ...now, ...fields })), []);

  /** Whose inbox is on show: an answer that belongs to another one is dropped. */
  const reader = useRef<typeof userId>(undefined);
  reader.current = enabled ? userId : undefined;
  const running = useRef(false);

  const refresh = useCallback(async () => {
    const mine = reader.current;
    if (mine === undefined || running.current) return;
    running.current = true;
    const show = (fields: Partial<InboxState>) => reader.current === mine && change(fields);
    try {
      await keepOnlyFor(mine, OWNER_KEY, sync.clearInbox);
      show({ items: await sync.localInbox() });
      const { items, unread, hasMoreBefore } = await sync.syncInbox();
      show({ items, unread, ...(hasMoreBefore !== null && { hasMoreBefore }) });
    } catch (error) {
      logError('notif.refresh', error);
    } finally {
      running.current = false;
      show({ loading: false });
    }
    if (reader.current !== undefined && reader.current !== mine) await refresh();
  }, [change]);

  useEffect(() => {
    if (!enabled || userId === undefined) {
      setState(EMPTY);
      return;
    }
    void refresh();
    setForegroundHandler(refresh);
    const stopWatching = appState.onChange((active) => active && void refresh());
    return () => {
      stopWatching();
      setForegroundHandler(null);
    };
  }, [enabled, userId, refresh]);

  const { unread } = state;
  useEffect(() => badges.patch({ notifications: unread }), [unread]);

  const operations = useMemo(
    () => ({
      refresh,
      async loadOlder() {
        try {
          const { items, hasMoreBefore } = await sync.loadOlder();
          change({ items, hasMoreBefore });
        } catch (error) {
          logError('notif.load_older', error);
        }
      },
      async markRead(id: number) {
        setState((now) => ({
          ...now,
          items: now.items.map((item) => (item.id === id ? sync.asRead(item) : item)),
          unread: Math.max(0, now.unread - 1),
        }));
        try {
          await sync.markRead(id);
          change({ unread: await sync.unread() });
        } catch (error) {
          logError('notif.mark_read', error);
        }
      },
      async markAllRead() {
        setState((now) => ({ ...now, items: now.items.map(sync.asRead), unread: 0 }));
        try {
          await sync.markAllRead();
        } catch (error) {
          logError('notif.mark_all', error);
        }
      },
    }),
    [refresh, change],
  );

  const value = useMemo(() => ({ ...state, ...operations }), [state, operations]);
  return <Context.Provider value={value}>{children}</Context.Provider>;
}
