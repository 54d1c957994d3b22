import * as v from 'valibot';
import { api, apiPath } from '#/core/api';
import { isRecord } from '#/core/json';
import { orNull } from '#/core/schema';
import type { NotifPayload } from '#/notifications/routing';

const text = orNull(v.string());

const notification = v.object({
  /** Newer ones have higher ids. */
  id: v.pipe(v.number(), v.safeInteger()),
  uuid: text,
  type: text,
  category: text,
  severity: text,
  title: v.fallback(v.string(), ''),
  body: text,
  data: orNull(v.custom<NotifPayload>(isRecord)),
  created_at: text,
  read_at: text,
  seen_at: text,
});

export type ServerNotification = v.InferOutput<typeof notification>;

const pageAnswer = v.object({
  data: v.nullish(v.array(orNull(notification)), []),
  meta: orNull(v.object({ has_more_before: orNull(v.boolean()), unread_count: orNull(v.number()) })),
});

interface PageQuery {
  afterId?: number;
  beforeId?: number;
  /** Only these. */
  unread?: boolean;
  limit: number;
}

export async function getNotifications({ afterId, beforeId, limit, unread }: PageQuery, token?: string) {
  const query = new URLSearchParams();
  if (afterId) query.set('after_id', String(afterId));
  if (beforeId) query.set('before_id', String(beforeId));
  query.set('limit', String(limit));
  if (unread) query.set('unread', '1');
  const { data, meta } = v.parse(pageAnswer, await api.get(`/notifications?${query}`, token));
  return {
    records: data.filter((record) => record !== null),
    /** How many the server sent, those that could not be read included. */
    sent: data.length,
    hasMoreBefore: meta?.has_more_before ?? false,
    unread: meta?.unread_count ?? 0,
  };
}

export const markRead = (id: number, token: string) => api.post(apiPath`/notifications/${id}/read`, null, token);

export const markAllRead = (token: string) => api.post('/notifications/read-all', null, token);
