/*
 * Shares the signed-in reader's announcements through React context and keeps them in step with
 * the server. A refresh empties a store left by another account, shows what is stored, then asks
 * the server and shows its answer. Refs hold the current reader, the running flag and the time of
 * the last success, so that refresh stays one stable function and still notices a change of
 * account while it waits. The unread count is derived from the items and also feeds the navigation
 * badge.
 */
import { createContext, type ReactNode, useCallback, useContext, useEffect, useMemo, useRef, useState } from 'react';
import { useSession } from '#/account/session';
import { isAuthError } from '#/core/api';
import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import { badges } from '#/core/navigation/badges';
import { asRead, keepOnlyFor } from '#/notifications/mirror';
import { appState } from '#/platform/system/appState';
import * as sync from './newsSync';
import type { Announcement } from './newsTable';

const OWNER_KEY = 'halvorex.news.owner';

interface NewsState {
  /** Newest first. */
  items: Announcement[];
  /** The first refresh has not ended yet. */
  loading: boolean;
  /** The last refresh went wrong, so `items` may be out of date. */
  failed: boolean;
}

export interface NewsContext extends NewsState {
  unread: number;
  /** Unforced calls soon after the last successful one do nothing. */
  refresh(force?: boolean): Promise<void>;
  markRead(id: string): Promise<void>;
}

const EMPTY: NewsState = { items: [], loading: false, failed: false };
const nothing = async () => {};

const Context = createContext<NewsContext>({ ...EMPTY, unread: 0, refresh: nothing, markRead: nothing });

export const useAnnouncements = () => useContext(Context);

export function AnnouncementsProvider({ children, enabled = true }: { children: ReactNode; enabled?: boolean }) {
  const userId = useSession().user?.id;
  const [state, setState] = useState(EMPTY);

  /** Whose news are on show: an answer that belongs to another reader is dropped. */
  const reader = useRef<typeof userId>(undefined);
  // Set while rendering, so the effects of the same render already see the new reader. When
  // disabled it is undefined, which makes refresh return at once.
  reader.current = enabled ? userId : undefined;
  const running = useRef(false);
  // Now minus negative infinity is infinite, so before the first success even an unforced call
  // counts as stale.
  const lastSuccess = useRef(Number.NEGATIVE_INFINITY);

  const refresh = useCallback(async (force = false) => {
    const mine = reader.current;
    // A call made during a run returns at once and does not wait for that run's result.
    if (mine === undefined || running.current) return;
    if (!force && Date.now() - lastSuccess.current < conf.announcements.syncStaleMs) return;
    running.current = true;
    const isMine = () => reader.current === mine;
    const show = (fields: Partial<NewsState>) => isMine() && setState((now) => ({ ...now, ...fields }));
    try {
      // Has to come before the local read, or the previous account's items would appear until the
      // server answers.
      await keepOnlyFor(mine, OWNER_KEY, sync.clearNews);
      show({ items: await sync.local() });
      const items = await sync.sync();
      show({ items, loading: false, failed: false });
      lastSuccess.current = Date.now();
    } catch (error) {
      // A sync that overlaps a sign-out is refused, and that is no fault.
      if (!isAuthError(error)) logError('news.refresh', error);
      show({ loading: false, failed: true });
    } finally {
      running.current = false;
    }
    // Makes up for a call turned away during the run. If sam signs in while dana's request is
    // pending, sam's refresh returns early, dana's answer is not shown, and this one loads sam's
    // news. It is forced because dana's run may just have set lastSuccess, and it must follow the
    // reset of running.
    if (reader.current !== undefined && !isMine()) await refresh(true);
  }, []);

  useEffect(() => {
    if (!enabled || userId === undefined) {
      setState(EMPTY);
      return;
    }
    setState({ ...EMPTY, loading: true });
    void refresh(true);
    return appState.onChange((active) => active && void refresh());
  }, [enabled, userId, refresh]);

  const unread = state.items.filter(({ read }) => !read).length;
  useEffect(() => badges.patch({ news: unread }), [unread]);

  // The item shows as read before the mark is stored. A failed write is only logged, so a later
  // refresh can bring the item back as unread.
  const markRead = useCallback(async (id: string) => {
    setState((now) => ({
      ...now,
      items: now.items.map((item) => (item.id === id ? asRead(item) : item)),
    }));
    try {
      await sync.markRead(id);
    } catch (error) {
      logError('news.mark_read', error);
    }
  }, []);

  const value = useMemo(() => ({ ...state, unread, refresh, markRead }), [state, unread, refresh, markRead]);
  return <Context.Provider value={value}>{children}</Context.Provider>;
}
