import { bearingDeg, between, haversineM, type LatLon } from '#/core/geo';
import { trackView } from './settings';

interface Chevron extends LatLon {
  bearing: number;
}

/** Evenly along the path by distance on the ground, so that their number is the same at every zoom. */
export function chevronsAlong(path: readonly LatLon[]): Chevron[] {
  const legs = path.slice(1).map((to, index) => ({ from: path[index], to, metres: haversineM(path[index], to) }));
  const total = legs.reduce((sum, { metres }) => sum + metres, 0);
  const spacing = Math.max(trackView.chevronMinSpacingM, total / trackView.chevronMaxPerTrack);
  const chevrons: Chevron[] = [];
  let walked = 0;
  for (const { from, to, metres } of legs) {
    if (metres === 0) continue;
    for (let due = spacing * (chevrons.length + 1); due <= walked + metres; due += spacing) {
      chevrons.push({ ...between(from, to, (due - walked) / metres), bearing: bearingDeg(from, to) });
    }
    walked += metres;
  }
  return chevrons;
}
