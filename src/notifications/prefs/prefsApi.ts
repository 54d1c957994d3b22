/*
 * Reads and patches the user's notification flags, and lists the names that can be switched.
 */
import * as v from 'valibot';
import { api } from '#/core/api';

export const CHANNELS = ['push', 'email'] as const;
export const TOPICS = ['mission', 'phase', 'referee', 'event', 'broadcast', 'recruiting'] as const;

const PATH = '/me/notification-preferences';

/**
 * Bad values turn flags off instead of failing the load: { push: 'yes', email: true } becomes push
 * false, email true.
 */
const flags = v.fallback(v.record(v.string(), v.fallback(v.boolean(), false)), {});
const prefsAnswer = v.object({ preferences: v.object({ channels: flags, topics: flags }) });

/** A flag that is missing is off. */
export type NotifPrefs = v.InferOutput<typeof prefsAnswer>['preferences'];

export const getNotifPrefs = async () => v.parse(prefsAnswer, await api.get(PATH));

export const updateNotifPrefs = (change: Partial<NotifPrefs>) => api.patch(PATH, change);
