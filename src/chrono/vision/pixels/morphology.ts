import { emptyPlane, type Plane, planeOf } from './picture';

function invert(plane: Plane): Plane {
  const out = emptyPlane(plane);
  for (let i = 0; i < out.values.length; i++) out.values[i] = 255 - plane.values[i];
  return out;
}

/** Each pixel mixed with its four neighbours. */
export function smooth(plane: Plane): Plane {
  const { width, values } = plane;
  return planeOf(plane, (i) => {
    if (i < width || i >= values.length - width) return values[i];
    return (2 * values[i] + values[i - 1] + values[i + 1] + values[i - width] + values[i + width] + 3) / 6;
  });
}

/** Raises each pixel of `target` to that of `source` which lies (dx, dy) from it. */
function raise(target: Plane, { width, height, values }: Plane, dx: number, dy: number): void {
  const out = target.values;
  const shift = dy * width + dx;
  for (let y = Math.max(0, -dy); y < Math.min(height, height - dy); y++) {
    const end = y * width + Math.min(width, width - dx);
    for (let i = y * width + Math.max(0, -dx); i < end; i++) if (values[i + shift] > out[i]) out[i] = values[i + shift];
  }
}

/** The greatest value within a disc round each pixel. */
export function dilate(plane: Plane, radius: number): Plane {
  const out = emptyPlane(plane);
  const rows = emptyPlane(plane);
  // From the disc's top to its middle the chords only grow, so each one builds on the last.
  for (let dy = Math.floor(radius), dx = 0; dy >= 0; dy--) {
    for (; dx * dx + dy * dy <= radius * radius; dx++) {
      raise(rows, plane, dx, 0);
      raise(rows, plane, -dx, 0);
    }
    raise(out, rows, 0, dy);
    raise(out, rows, 0, -dy);
  }
  return out;
}

export const erode = (plane: Plane, radius: number) => invert(dilate(invert(plane), radius));

/** Takes away whatever is high and too narrow for the disc. */
export const opening = (plane: Plane, radius: number) => dilate(erode(plane, radius), radius);

/** Like `dilate`, within a square: its reach triples with each step, which makes a wide one cheap. */
function dilateSquare(plane: Plane, radius: number): Plane {
  let out = plane;
  for (let reach = 0, step = 1; reach < radius; reach += step, step = Math.min(2 * reach + 1, radius - reach)) {
    for (const [dx, dy] of [
      [step, 0],
      [0, step],
    ]) {
      const source = out;
      out = { ...source, values: source.values.slice() };
      raise(out, source, dx, dy);
      raise(out, source, -dx, -dy);
    }
  }
  return out;
}

/** Fills whatever is low and too narrow for a square that reaches `radius` whole pixels from its middle. */
export const closing = (plane: Plane, radius: number) =>
  invert(dilateSquare(invert(dilateSquare(plane, radius)), radius));

/** The indices of the pixels that hang together with `start`. They are marked in `seen`, and marked ones left out. */
export function flood(seen: Plane, start: number, belongs: (index: number) => boolean): number[] {
  const { width, values } = seen;
  const found: number[] = [];
  const visit = (index: number) => {
    if (values[index] !== 0 || !belongs(index)) return;
    values[index] = 255;
    found.push(index);
  };
  visit(start);
  for (const index of found) {
    if (index % width > 0) visit(index - 1);
    if (index % width < width - 1) visit(index + 1);
    if (index >= width) visit(index - width);
    if (index < values.length - width) visit(index + width);
  }
  return found;
}

export function blobsOf(mask: Plane): number[][] {
  const seen = emptyPlane(mask);
  const blobs: number[][] = [];
  const isSet = (index: number) => mask.values[index] > 0;
  for (let i = 0; i < mask.values.length; i++) if (isSet(i) && !seen.values[i]) blobs.push(flood(seen, i, isSet));
  return blobs;
}

/** The mask with all that it encloses. Its top left pixel must be free. */
export function fillHollows(mask: Plane): Plane {
  const outside = emptyPlane(mask);
  flood(outside, 0, (index) => mask.values[index] === 0);
  return invert(outside);
}
