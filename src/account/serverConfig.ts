import * as v from 'valibot';
import { isRauTable, RAU_CATEGORIES, type RauCategory } from '#/ballistics/rau';
import { api } from '#/core/api';
import { conf } from '#/core/conf';
import { orNull } from '#/core/schema';

const text = orNull(v.string());
/** A figure that nobody could meet would keep everybody out, so it counts as missing. */
const upTo = (most: number) => orNull(v.pipe(v.number(), v.minValue(0), v.maxValue(most)));

/** Of a code with half a digit, none could be typed. */
const digits = orNull(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(12)));

const configSchema = v.object({
  update: orNull(v.object({ min_version: text })),
  auth: orNull(v.object({ otp_code_length: digits, password_min: upTo(64), otp_ttl_seconds: upTo(3600) })),
  regulation: orNull(v.object({ rau: orNull(v.custom<RauCategory[]>(isRauTable)) })),
  legal: orNull(v.object({ signup_waiver: orNull(v.object({ en: text, es: text })) })),
  tracking: orNull(v.object({ active_sec: upTo(3600), min_distance_m: upTo(10_000) })),
});

export type ServerConfig = v.InferOutput<typeof configSchema>;

let config: ServerConfig | null = null;

export async function loadConfig(): Promise<ServerConfig | null> {
  if (config) return config;
  const answer = v.parse(orNull(configSchema), await api.get('/config').catch(() => null));
  // Another call may have brought it meanwhile, and a late failure must not take it away.
  config ??= answer;
  return config;
}

export const otpCodeLength = () => config?.auth?.otp_code_length ?? 6;

export const passwordMin = () => config?.auth?.password_min ?? 8;

export const otpTtlSeconds = () => config?.auth?.otp_ttl_seconds ?? 90;

export const regulationRau = (): readonly RauCategory[] => config?.regulation?.rau ?? RAU_CATEGORIES;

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
