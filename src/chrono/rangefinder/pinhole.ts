import type { MarkerDetection, Point } from '#/chrono/vision/contract';

// A length of L metres, seen square-on from D metres, takes up focalRatio × L / D of the photo.

/** The share of the photo that a length takes up: of its shorter side, so that turning the phone changes nothing. */
export const shareOfPhoto = (px: number, { width, height }: Pick<MarkerDetection, 'width' | 'height'>) =>
  px / Math.min(width, height);

export function focalRatioFromCalibration(apparentFrac: number, knownDistanceM: number, markerSideM: number): number {
  if (apparentFrac <= 0 || knownDistanceM <= 0 || markerSideM <= 0) return Number.NaN;
  return (apparentFrac * knownDistanceM) / markerSideM;
}

export function distanceM(apparentFrac: number, focalRatio: number, markerSideM: number): number {
  if (apparentFrac <= 0 || focalRatio <= 0 || markerSideM <= 0) return Number.NaN;
  return (focalRatio * markerSideM) / apparentFrac;
}

/** The mean side of a polygon whose corners come in order. */
export function quadSidePx(corners: Point[]): number {
  const sides = corners.map((corner, index) => {
    const next = corners[(index + 1) % corners.length];
    return Math.hypot(next.x - corner.x, next.y - corner.y);
  });
  return sides.reduce((sum, side) => sum + side, 0) / sides.length;
}

/** A figure that can be shown or stored, or null. */
export const positiveOrNull = (value: number) => (Number.isFinite(value) && value > 0 ? value : null);
