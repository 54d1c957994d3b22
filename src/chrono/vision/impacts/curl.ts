import type { Point } from '#/chrono/vision/contract';
import { dot, type Equation, residual, robustFit } from '#/chrono/vision/pixels/fit';
import type { Mapping } from '#/chrono/vision/pixels/geometry';
import type { Placement, Sheet } from './sheet';

// Paper that bulges by 5 mm between its corners shifts the bull by 3 mm in a photo from 30° aside. The printed rings
// show by how much, and a smooth field of shifts through them and the markers takes it out.

type Brightness = (x: number, y: number) => number;

const SPOKES = 40;
const STEP_CM = 0.025;
/** Just under half the way to the next ring. */
const REACH_CM = 0.45;
const FLANK_CM = 0.15;
/** Each look is the mean along a bit of the ring, which may be fainter than the noise. */
const ARC_CM = [-0.3, -0.2, -0.1, 0, 0.1, 0.2, 0.3];
const MIN_LINE_DEPTH = 1;
const TOLERANCE_CM = 0.04;
const TERMS = 10;

function cubic(xCm: number, yCm: number): number[] {
  const x = xCm / 10;
  const y = yCm / 10;
  return [1, x, y, x * x, x * y, y * y, x * x * x, x * x * y, x * y * y, y * y * y];
}

/** At `point`, the shift along (dx, dy) is `value`. */
function shiftAt(point: Point, dx: number, dy: number, value: number): Equation {
  const terms = cubic(point.x, point.y);
  return { terms: [...terms.map((term) => term * dx), ...terms.map((term) => term * dy)], value };
}

/** Looks for a thin dark line near a ring's radius. Holes and the thick ring have no paper on both flanks. */
function ringShift(brightness: Brightness, radius: number, angle: number): Equation | null {
  const dx = Math.cos(angle);
  const dy = Math.sin(angle);
  const arc = ARC_CM.map((along) => ({ x: Math.cos(angle + along / radius), y: Math.sin(angle + along / radius) }));
  const at = (r: number) => {
    let sum = 0;
    for (const { x, y } of arc) sum += brightness(r * x, r * y);
    return sum / arc.length;
  };
  let deepest = MIN_LINE_DEPTH;
  let found: number | null = null;
  for (let shift = -REACH_CM; shift <= REACH_CM; shift += STEP_CM) {
    const inner = at(radius + shift - FLANK_CM);
    const outer = at(radius + shift + FLANK_CM);
    const depth = (inner + outer) / 2 - Math.abs(inner - outer) - at(radius + shift);
    if (depth <= deepest) continue;
    deepest = depth;
    found = shift;
  }
  return found === null ? null : shiftAt({ x: radius * dx, y: radius * dy }, dx, dy, found);
}

/** From where a point is printed to where it seems to be on a flat sheet; null when the rings don't tell. */
export function measureCurl(brightness: Brightness, sheet: Sheet, { anchors }: Placement): Mapping | null {
  const probes = [...sheet.ringsCm, sheet.radiusCm].flatMap((radius) =>
    Array.from({ length: SPOKES }, (_, spoke) => ringShift(brightness, radius, (2 * Math.PI * (spoke + 0.5)) / SPOKES)),
  );
  const rings = probes.filter((probe) => probe !== null);
  const markers = anchors.flatMap(({ printed, seen }) => [
    shiftAt(printed, 1, 0, seen.x - printed.x),
    shiftAt(printed, 0, 1, seen.y - printed.y),
  ]);
  const field = robustFit([...rings, ...markers], TOLERANCE_CM, 0.01, 6);
  const agreeing = rings.filter((ring) => Math.abs(residual(ring, field)) < TOLERANCE_CM);
  if (agreeing.length < 0.3 * probes.length) return null;
  const across = field.slice(0, TERMS);
  const up = field.slice(TERMS);
  return (x, y) => {
    const terms = cubic(x, y);
    return { x: x + dot(terms, across), y: y + dot(terms, up) };
  };
}
