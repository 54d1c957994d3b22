import type { Pixel } from './planGeometry';

const HEIGHT = 17;
const GAP = 4;
/** From a member's point up to the foot of a label that had room. */
const STANDOFF = 16;
const MOST_RAISES = 40;

interface Label extends Pixel {
  text: string;
}

interface Box {
  x: number;
  width: number;
  bottom: number;
}

const touch = (a: Box, b: Box) =>
  Math.abs(a.x - b.x) <= (a.width + b.width) / 2 && Math.abs(a.bottom - b.bottom) <= HEIGHT;

/** From the top of the screen down, each label rises until it is clear of those before it. */
export function layOutLabels<Given extends Label>(labels: readonly Given[]): (Given & Box & { raised: boolean })[] {
  const placed: (Given & Box & { raised: boolean })[] = [];
  for (const label of [...labels].sort((a, b) => a.y - b.y)) {
    const width = Math.max(30, 7 * label.text.length + 12);
    const box = { ...label, width, bottom: label.y - STANDOFF, raised: false };
    for (let raises = 0; raises < MOST_RAISES && placed.some((other) => touch(box, other)); raises++) {
      box.bottom -= HEIGHT + GAP;
      box.raised = true;
    }
    placed.push(box);
  }
  return placed;
}
