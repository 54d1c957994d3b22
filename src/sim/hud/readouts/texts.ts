import { COMPASS_16, type CompassPoint, nearestCompass } from '#/ballistics/angles';
import { fmtDisp, toSI, U } from '#/ballistics/units';
import { roundTo } from '#/core/math';
import type { Units } from '#/i18n/languages';
import { fmt } from '#/i18n/numbers';
import { type TextKey, t } from '#/i18n/t';
import type { ApproachResult, HitResult, ShotRecord } from '#/sim/engine/records';
import type { WeatherReport } from '#/sim/hud/weather';

/** Half a kilometre an hour: a lesser crosswind gets no arrow. */
const NOTICEABLE_MPS = 0.14;

const signed = (text: string) => (text.startsWith('-') ? text : `+${text}`);

export const angleText = (deg: number) => `${signed(fmt(deg, 1))}°`;

export const bbText = (grams: number) => `${grams.toFixed(2)}g`;

export const compassName = (lang: string, bearingDeg: number, points: readonly CompassPoint[] = COMPASS_16) =>
  t(lang, `tools.${nearestCompass(points, bearingDeg).key}` as TextKey);

function missText(metres: number, positive: string, negative: string): string {
  const cm = Math.round(metres * 100);
  if (Math.abs(cm) <= 1) return '·';
  return `${cm > 0 ? positive : negative}${Math.abs(cm)}`;
}

export const approachText = ({ u, w }: Pick<ApproachResult, 'u' | 'w'>) =>
  `${missText(u, '→', '←')}  ${missText(w, '↑', '↓')} cm`;

const windSpeedText = (mps: number, units: Units) => `${fmtDisp('wind', mps, units)} ${U.wind(units)}`;

/** The arrow shows which way the wind pushes the BB. */
export function windCaption(speedMps: number, crossMps: number, units: Units): string {
  const speed = windSpeedText(speedMps, units);
  if (Math.abs(crossMps) <= NOTICEABLE_MPS) return speed;
  return `${crossMps > 0 ? '→' : '←'} ${speed}`;
}

/** Empty for a report that tells neither the temperature nor the whole wind. */
export function weatherText(lang: string, { temperature_c, wind }: WeatherReport, units: Units): string {
  const parts: string[] = [];
  if (temperature_c != null) parts.push(`${fmtDisp('temp', temperature_c, units)}${U.temp(units)}`);
  if (wind?.speed_kmh != null && wind.from_deg != null) {
    parts.push(`${windSpeedText(toSI.wind(wind.speed_kmh, 'metric'), units)} ${compassName(lang, wind.from_deg)}`);
  }
  return parts.join('   ·   ');
}

export function hitText(lang: string, { scores, zoneId }: Pick<HitResult, 'scores' | 'zoneId'>): string {
  const zone = zoneId === 'leg_l' || zoneId === 'leg_r' ? 'legs' : zoneId;
  return `${scores ? '✓' : '·'} ${t(lang, `sim.zone_${zone}` as TextKey)}`;
}

type Shot = Pick<ShotRecord, 'n' | 'fps' | 'hop' | 'bb' | 'elev' | 'az' | 'carry' | 'hit'>;

const loadText = ({ fps, hop, bb }: Shot) => `${fps}/${hop}% ${bbText(bb)}`;
const aimAngle = (deg: number) => `${signed(String(roundTo(deg, 1)))}°`;
const aimText = ({ elev, az }: Shot) => `E${aimAngle(elev)} A${aimAngle(az)}`;
const reachText = ({ hit, carry }: Shot) => `${Math.round(hit ? hit.dist : carry)}m`;

export const logLine = (shot: Shot) => `#${shot.n} ${aimText(shot)} ${loadText(shot)} ${reachText(shot)}`;
export const legendLine = (shot: Shot) => `#${shot.n}  ${loadText(shot)}  ${aimText(shot)}  ${reachText(shot)}`;
