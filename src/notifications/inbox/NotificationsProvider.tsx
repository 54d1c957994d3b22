import { createContext, type ReactNode, useCallback, useContext, useEffect, useMemo, useRef, useState } from 'react';
import { useSession } from '#/account/session';
import { logError } from '#/core/diagnostics/log';
import { badges } from '#/core/navigation/badges';
import { onOnlineChange } from '#/core/online';
import { asRead, keepOnlyFor } from '#/notifications/mirror';
import { setForegroundHandler } from '#/notifications/push/push';
import { appState } from '#/platform/system/appState';
import * as sync from './inboxSync';
import type { InboxNotification } from './inboxTable';

const OWNER_KEY = 'halvorex.notifs.owner';

interface InboxState {
  /** Newest first. */
  items: InboxNotification[];
  /** The unread by the server's count, older ones included. Null while only those here are known. */
  counted: number | null;
  loading: boolean;
  /** The server has, or may have, notifications that are older than the oldest here. */
  hasMoreBefore: boolean;
  /** The last refresh went wrong, so `items` may be out of date. */
  failed: boolean;
  /** The last older page that was asked for did not come. */
  olderFailed: boolean;
}

export interface InboxContext extends Omit<InboxState, 'counted'> {
  unread: number;
  refresh(): Promise<void>;
  loadOlder(): Promise<void>;
  markRead(id: number): Promise<void>;
  markAllRead(): Promise<void>;
}

const EMPTY: InboxState = {
  items: [],
  counted: null,
  loading: false,
  hasMoreBefore: false,
  failed: false,
  olderFailed: false,
};
// What the phone has kept may be only the newest of them.
const FIRST_LOAD: InboxState = { ...EMPTY, loading: true, hasMoreBefore: true };
const nothing = async () => {};

const Context = createContext<InboxContext>({
  ...EMPTY,
  unread: 0,
  refresh: nothing,
  loadOlder: nothing,
  markRead: nothing,
  markAllRead: nothing,
});

export const useNotifications = () => useContext(Context);

export function NotificationsProvider({ children, enabled = true }: { children: ReactNode; enabled?: boolean }) {
  const userId = useSession().user?.id;
  const [state, setState] = useState(FIRST_LOAD);

  /** Whose inbox is on show: an answer that belongs to another one is dropped. */
  const reader = useRef<typeof userId>(undefined);
  reader.current = enabled ? userId : undefined;
  const running = useRef(false);
  /** Asked for while a refresh ran, whose answer may lack what has come since. */
  const wantedAgain = useRef(false);

  const showToReader = useCallback(() => {
    const mine = reader.current;
    return (fields: Partial<InboxState>) => {
      if (reader.current === mine) setState((now) => ({ ...now, ...fields }));
    };
  }, []);

  const refresh = useCallback(async () => {
    const mine = reader.current;
    wantedAgain.current = running.current;
    if (mine === undefined || running.current) return;
    running.current = true;
    const show = showToReader();
    try {
      await keepOnlyFor(mine, OWNER_KEY, sync.clearInbox);
      show({ items: await sync.localInbox() });
      const { items, unread, hasMoreBefore } = await sync.syncInbox(mine);
      show({ items, counted: unread, failed: false, ...(hasMoreBefore !== null && { hasMoreBefore }) });
    } catch (error) {
      logError('notif.refresh', error);
      show({ failed: true });
    } finally {
      running.current = false;
      show({ loading: false });
    }
    if (wantedAgain.current) await refresh();
  }, [showToReader]);

  useEffect(() => {
    if (!enabled || userId === undefined) {
      setState(EMPTY);
      return;
    }
    setState(FIRST_LOAD);
    void refresh();
    setForegroundHandler(refresh);
    const refreshIf = (wanted: boolean) => void (wanted && refresh());
    const stops = [appState.onChange(refreshIf), onOnlineChange(refreshIf)];
    return () => {
      for (const stop of stops) stop();
      setForegroundHandler(null);
    };
  }, [enabled, userId, refresh]);

  const unread = state.counted ?? sync.unreadOf(state.items);
  useEffect(() => badges.patch({ notifications: unread }), [unread]);

  const operations = useMemo(
    () => ({
      refresh,
      async loadOlder() {
        const mine = reader.current;
        if (mine === undefined) return;
        const show = showToReader();
        try {
          const { items, hasMoreBefore } = await sync.loadOlder(mine);
          show({ items, hasMoreBefore, olderFailed: false });
        } catch (error) {
          logError('notif.load_older', error);
          show({ olderFailed: true });
        }
      },
      async markRead(id: number) {
        const mine = reader.current;
        if (mine === undefined) return;
        setState((now) => ({
          ...now,
          items: now.items.map((item) => (item.id === id ? asRead(item) : item)),
          counted: now.counted && now.counted - 1,
        }));
        try {
          await sync.markRead(mine, id);
        } catch (error) {
          logError('notif.mark_read', error);
        }
      },
      async markAllRead() {
        // A guest has the button too, and the stored inbox is that of whoever signed out.
        const mine = reader.current;
        if (mine === undefined) return;
        setState((now) => ({ ...now, items: now.items.map(asRead), counted: null }));
        try {
          await sync.markAllRead(mine);
        } catch (error) {
          logError('notif.mark_all', error);
        }
      },
    }),
    [refresh, showToReader],
  );

  const value = useMemo(() => ({ ...state, unread, ...operations }), [state, unread, operations]);
  return <Context.Provider value={value}>{children}</Context.Provider>;
}
