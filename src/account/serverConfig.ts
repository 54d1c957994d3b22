import { isRauTable, RAU_CATEGORIES, type RauCategory } from '#/ballistics/rau';
import { api } from '#/core/api';
import { conf } from '#/core/conf';

export interface ServerConfig {
  update?: { min_version?: string };
  auth?: { otp_code_length?: number; password_min?: number; otp_ttl_seconds?: number };
  regulation?: { rau?: RauCategory[] };
  legal?: { signup_waiver?: { en?: string; es?: string } };
  tracking?: { active_sec?: number; min_distance_m?: number };
}

let config: ServerConfig | null = null;

export async function loadConfig(): Promise<ServerConfig | null> {
  if (config) return config;
  const answer = await api.get<ServerConfig | null>('/config').catch(() => null);
  // Another call may have brought it meanwhile, and a late failure must not take it away.
  config ??= answer;
  return config;
}

export const otpCodeLength = () => config?.auth?.otp_code_length ?? 6;

export const passwordMin = () => config?.auth?.password_min ?? 8;

export const otpTtlSeconds = () => config?.auth?.otp_ttl_seconds ?? 90;

export function regulationRau(): readonly RauCategory[] {
  const table = config?.regulation?.rau;
  return isRauTable(table) ? table : RAU_CATEGORIES;
}

export function signupWaiver(lang: string): string {
  const { en, es } = config?.legal?.signup_waiver ?? {};
  return (lang === 'es' && es) || en || es || '';
}

export function trackingParams(): { intervalMs: number; distanceM: number } {
  const { active_sec, min_distance_m } = config?.tracking ?? {};
  const { fallbackIntervalMs, fallbackDistanceM } = conf.tracking;
  return {
    intervalMs: active_sec ? active_sec * 1000 : fallbackIntervalMs,
    distanceM: min_distance_m ?? fallbackDistanceM,
  };
}
