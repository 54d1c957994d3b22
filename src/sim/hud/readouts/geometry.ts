import { clamp, toRad } from '#/core/math';

export const DIAL_SIZE = 60;
export const DIAL_CENTRE = DIAL_SIZE / 2;
export const GAUGE_TICKS_DEG = [-10, -5, 0, 5, 10];
const GAUGE_FULL_SCALE_DEG = 15;

/** Angles on a dial run clockwise from straight up. */
export function dialPoint(deg: number, radius: number): { x: number; y: number } {
  const rad = toRad(deg);
  return { x: DIAL_CENTRE + radius * Math.sin(rad), y: DIAL_CENTRE - radius * Math.cos(rad) };
}

/** The path of an arrow that points straight up or down the dial, from one radius to another. */
export function dialArrow(fromRadius: number, toRadius: number): string {
  const tipY = DIAL_CENTRE - toRadius;
  const back = toRadius > fromRadius ? 6 : -6;
  return `M${DIAL_CENTRE} ${DIAL_CENTRE - fromRadius}V${tipY}m-4 ${back}l4 ${-back}l4 ${back}`;
}

export const gaugeOffset = (deg: number, halfLength: number) => clamp(deg / GAUGE_FULL_SCALE_DEG, -1, 1) * halfLength;

export const scopeRadius = (width: number, height: number) => 0.45 * Math.min(width, height);
