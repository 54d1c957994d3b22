import { normDeg } from '#/ballistics/angles';
import { conf } from '#/core/conf';
import { createStore } from '#/core/store';
import { captureHeading } from '#/sim/engine/headingCapture';
import { saveWindPrefs } from '#/sim/engine/prefs';
import type { WindState } from '#/sim/engine/records';
import { aimAz, aimStore } from './poseState';

/** The wind that blows on the field. */
export const windStore = createStore<WindState>({
  shotDirDeg: 0,
  windFromDeg: 0,
  speedMps: 0,
  enabled: false,
  source: 'manual',
});
export const useWind = windStore.use;
export const getWind = windStore.get;

/** The user's own wind, while a challenge or a zeroing imposes another. */
let held: WindState | null = null;

export const getUserWind = () => held ?? getWind();

export function patchUserWind(fields: Partial<WindState>): void {
  if (held) held = { ...held, ...fields };
  else windStore.patch(fields);
}

/** Compass and weather answer late: an imposed wind must neither change by them nor be stored as the user's. */
export function setWind(fields: Partial<WindState>): void {
  patchUserWind(fields);
  void saveWindPrefs(getUserWind());
}

export function applyWeatherToWind(weather?: Pick<WindState, 'windFromDeg' | 'speedMps'> | null): void {
  if (!weather || getUserWind().source !== 'real') return;
  setWind({ windFromDeg: weather.windFromDeg, speedMps: weather.speedMps });
}

export function applyChallengeWind(wind: WindState): void {
  held ??= getWind();
  windStore.set(wind);
}

export const forceWindOffForZeroing = () => applyChallengeWind({ ...getWind(), enabled: false, speedMps: 0 });

export function restoreUserWind(): void {
  if (!held) return;
  const own = held;
  held = null;
  windStore.set(own);
}

/** Gives the field's downrange axis its compass bearing, so that a real wind blows across it as it does outside. */
export async function captureRealOrientation(): Promise<'ok' | 'unstable' | 'unavailable'> {
  const { minStability, offsetDeg } = conf.sim.heading;
  const heading = await captureHeading();
  if (!heading) return 'unavailable';
  if (heading.r < minStability) return 'unstable';
  setWind({ shotDirDeg: normDeg(heading.deg - aimAz(aimStore.get().fwd) + offsetDeg) });
  return 'ok';
}
