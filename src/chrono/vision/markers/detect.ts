import type { Marker, MarkerDetection, Point } from '#/chrono/vision/contract';
import { centreOf, contains } from '#/chrono/vision/pixels/geometry';
import { halve, type Photo, type Plane, toGrey } from '#/chrono/vision/pixels/picture';
import { hasDarkRim, readMarker } from './cells';
import { CODES } from './dictionary';
import { fitBorder, fitPattern } from './edges';
import { findQuads } from './quads';

const SMALLEST_LEVEL_PX = 100;
/** Anything larger is found at one of the next smaller sizes, where it costs less. */
const MAX_SIDE_PX = 160;
/** The low one is for a marker without a margin on a dark ground. */
const CUTS = [0.5, 0.17];
/** On so many pixels there is time for one search only. */
const LARGE_LEVEL_PX = 4e6;

/**
 * Marker 17 is one white block, as any letter or lamp in a dark square nearly is. Its few inner edges would be
 * outvoted by the square's own, so hardly one may be amiss.
 */
const minAgreement = (id: number) => (id === 17 ? 0.96 : 0.8);

const scaled = (corners: Point[], factor: number) => corners.map(({ x, y }) => ({ x: x * factor, y: y * factor }));

/** The picture at full size, at half that, and so on. */
function pyramid(grey: Plane): Plane[] {
  return Math.min(grey.width, grey.height) < 2 * SMALLEST_LEVEL_PX ? [grey] : [grey, ...pyramid(halve(grey))];
}

function identify(grey: Plane, quad: Point[]): Marker | null {
  if (!hasDarkRim(grey, quad)) return null;
  const rough = fitBorder(grey, quad);
  if (!rough || rough.agreement < 0.6) return null;
  const border = fitBorder(grey, rough.corners);
  const marker = border && readMarker(grey, border.corners);
  const fit = marker && fitPattern(grey, marker.corners, CODES[marker.id]);
  return fit && fit.agreement > minAgreement(marker.id) ? { id: marker.id, corners: fit.corners } : null;
}

/** The largest markers are found first, at little cost; `areEnough` can spare the search for small ones. */
export function detect(photo: Photo | Plane, areEnough?: (markers: Marker[]) => boolean): MarkerDetection {
  const levels = pyramid(toGrey(photo));
  const markers: Marker[] = [];
  for (let level = levels.length - 1; level >= 0 && !areEnough?.(markers); level--) {
    const grey = levels[level];
    const cuts = grey.values.length > LARGE_LEVEL_PX ? [] : CUTS;
    for (const found of findQuads(grey, cuts, level === levels.length - 1 ? Infinity : MAX_SIDE_PX)) {
      const quad = scaled(found, 2 ** level);
      const centre = centreOf(quad);
      if (markers.some(({ corners }) => contains(corners, centre))) continue;
      const marker = identify(levels[0], quad);
      if (marker) markers.push(marker);
    }
  }
  return { width: photo.width, height: photo.height, markers: markers.sort((a, b) => a.id - b.id) };
}
