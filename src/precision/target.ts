import { conf } from '#/core/conf';

/** A place on the printed target: centimetres from the centre of the bull, x to the right, y up. */
export interface TargetImpact {
  x: number;
  y: number;
}

export interface TargetMarker {
  id: number;
  /** Clockwise from the top left. */
  cornersCm: TargetImpact[];
}

const { markerIds, markerCentersCm, markerSizeCm, outerRadiusCm } = conf.precision;

/** Innermost first. */
export const { ringsCm } = conf.precision;

export function markerLayout(): TargetMarker[] {
  const half = markerSizeCm / 2;
  return markerIds.map((id, place) => {
    const [x, y] = markerCentersCm[place];
    return {
      id,
      cornersCm: [
        { x: x - half, y: y + half },
        { x: x + half, y: y + half },
        { x: x + half, y: y - half },
        { x: x - half, y: y - half },
      ],
    };
  });
}

/** A hit on a ring's line counts for the better ring. */
export const ringScore = (rCm: number): number => ringsCm.filter((radius) => rCm <= radius).length;

export const withinTarget = (rCm: number): boolean => rCm <= outerRadiusCm;
