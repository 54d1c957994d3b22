/*
 * Turns a notification into a screen and its params. A listed screen named in the data wins, and
 * otherwise the type decides. The payload's fields are of unknown type, so they are tested before
 * use.
 */
import { isRecord } from '#/core/json';

export interface NotifPayload {
  screen?: unknown;
  params?: unknown;
  public_id?: unknown;
}

export interface NotifRoute {
  screen: string;
  params?: object;
}

/** The only screens that a payload may name. */
const SCREENS: readonly unknown[] = [
  'Base',
  'Map',
  'Intel',
  'Games',
  'Settings',
  'Notifications',
  'Command',
  'Utilities',
  'GameDetail',
];

/**
 * With $ the whole type must match, without it the start is enough: 'sos_done' fails and
 * 'eventful' passes.
 */
const FIELD_EVENT = /^(mission_order$|phase_change$|sos$|referee|event)/;

interface Routable {
  type?: string | null;
  data?: NotifPayload | null;
}

/** Where a notification leads, or null when it leads nowhere. */
export function resolveNotifRoute({ type, data }: Routable): NotifRoute | null {
  const { screen, params, public_id } = data ?? {};
  // A public_id that is no text counts as absent.
  const game = typeof public_id === 'string' ? { public_id } : undefined;
  if (SCREENS.includes(screen)) return { screen: screen as string, params: isRecord(params) ? params : game };
  if (FIELD_EVENT.test(type ?? '')) return { screen: 'Map' };
  if (type === 'game_signup' && game) return { screen: 'GameDetail', params: game };
  if (type === 'broadcast' || type === 'game_signup') return { screen: 'Notifications', params: game };
  return null;
}
