import type { Marker, Point } from '#/chrono/vision/contract';
import { areaOf, distance, homography, type Mapping } from '#/chrono/vision/pixels/geometry';

/** What is printed, in centimetres from the target's centre with y up. */
export interface Sheet {
  markers: Marker[];
  /** Impacts count within it. */
  radiusCm: number;
  /** The radii of the thin rings. */
  ringsCm: readonly number[];
}

export interface Placement {
  /** From the sheet to the photo, were the paper flat. */
  toPhoto: Mapping;
  /** The corners of the markers that it rests on: where they are printed, and where they seem to be on a flat sheet. */
  anchors: { printed: Point; seen: Point }[];
}

/** Two markers leave the far side of the sheet to guesswork. */
const MIN_MARKERS = 3;
/** Curled paper stays within this; markers of different sheets, or in another layout, don't. */
const MAX_MISFIT_CM = 0.6;
const MAX_SHEETS = 3;

interface Match {
  printed: Marker;
  seen: Marker;
}

/** Every way to pick one sighting, or none, of each printed marker. */
function choices([printed, ...rest]: Marker[], sightings: Marker[]): Match[][] {
  if (!printed) return [[]];
  const own = sightings.filter(({ id }) => id === printed.id).sort((a, b) => areaOf(b.corners) - areaOf(a.corners));
  return choices(rest, sightings).flatMap((others) => [
    ...own.slice(0, MAX_SHEETS).map((seen) => [{ printed, seen }, ...others]),
    others,
  ]);
}

function place(matches: Match[]) {
  const printed = matches.flatMap((match) => match.printed.corners);
  const seen = matches.flatMap((match) => match.seen.corners);
  const origin = seen[0];
  const unit = distance(origin, seen[seen.length - 1]);
  const near = seen.map(({ x, y }) => ({ x: (x - origin.x) / unit, y: (y - origin.y) / unit }));
  const toSheet = homography(near, printed);
  const anchors = near.map(({ x, y }, i) => ({ printed: printed[i], seen: toSheet(x, y) }));
  const flat = anchors.map((anchor) => anchor.seen);
  return {
    toPhoto: homography(flat, seen),
    anchors,
    misfit: Math.max(...anchors.map((anchor) => distance(anchor.printed, anchor.seen))),
  };
}

/** Where the sheet lies in the photo. Of several, the one that shows most markers and is nearest the photo's middle. */
export function locateSheet(sheet: Sheet, sightings: Marker[], middle: Point): Placement | null {
  const offCentre = ({ toPhoto }: Placement) => distance(toPhoto(0, 0), middle);
  const placements = choices(sheet.markers, sightings)
    .filter((matches) => matches.length >= MIN_MARKERS)
    .map(place)
    .filter(({ misfit }) => misfit < MAX_MISFIT_CM);
  return placements.sort((a, b) => b.anchors.length - a.anchors.length || offCentre(a) - offCentre(b))[0] ?? null;
}
