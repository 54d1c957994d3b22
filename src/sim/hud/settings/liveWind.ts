import { applyWeatherToWind, captureRealOrientation, getUserWind, setWind } from '#/sim/engine/field/wind';
import { simRestored } from '#/sim/engine/startup';
import { loadDeviceWeather, windFromWeather } from '#/sim/hud/weather';

/**
 * At each opening of the range, and when the wind is switched on again. It never asks for a permission, and a failure
 * leaves the wind as it was stored.
 */
export async function refreshLiveWind(): Promise<void> {
  await simRestored;
  const { enabled, source } = getUserWind();
  if (!enabled || source !== 'real') return;
  const report = await loadDeviceWeather({ prompt: false });
  if (report) applyWeatherToWind(windFromWeather(report));
}

/** When it comes on, and each time that the field is anchored: that then lies wherever the phone points. */
export async function orientLiveWind(): Promise<void> {
  await simRestored;
  const { enabled, source } = getUserWind();
  if (enabled && source === 'real') void captureRealOrientation();
}

export async function turnOnLiveWind(): Promise<void> {
  const wasOn = getUserWind().enabled;
  setWind({ source: 'real' });
  const report = await loadDeviceWeather();
  const wind = report && windFromWeather(report);
  // The player may have gone back to a wind of their own by now, or to none.
  const { enabled, source } = getUserWind();
  if (source !== 'real') return;
  setWind(wind ? { ...wind, enabled: enabled || !wasOn } : { source: 'manual' });
  void orientLiveWind();
}
