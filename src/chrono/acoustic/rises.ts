import { medianOf } from './statistics';
import type { Tape } from './tape';

/** A level is taken over this time: the next such span is held against the last. */
export const SPAN_MS = 8;
const MIN_GROWTH = 2;
/** The levels are scanned in steps of this many samples. */
const STEP = 4;

/** The level of the span that begins at a position of the tape. */
export type Level = (position: number) => number;

export interface Rise {
  position: number;
  gain: number;
  /** The level reached, as a multiple of the window's usual one. */
  crest: number;
}

/** The positions that a level must know for a search from `from` to `to`. */
function reach(tape: Tape, from: number, to: number) {
  const span = tape.samples(SPAN_MS);
  return { span, first: from - 2 * span, count: to - from + 4 * span + 1 };
}

/** The amplitude at one frequency. */
export function toneLevel(tape: Tape, from: number, to: number, hz: number): Level {
  const { span, first, count } = reach(tape, from, to);
  const { treble } = tape;
  const sumRe = new Float64Array(count + 1);
  const sumIm = new Float64Array(count + 1);
  const stepRe = Math.cos((2 * Math.PI * hz) / tape.rate);
  const stepIm = Math.sin((2 * Math.PI * hz) / tape.rate);
  for (let n = 0, re = 0, im = 0, wRe = 1, wIm = 0; n < count; n++) {
    const x = treble[first + n] ?? 0;
    re += x * wRe;
    im += x * wIm;
    sumRe[n + 1] = re;
    sumIm[n + 1] = im;
    const turned = wRe * stepRe - wIm * stepIm;
    wIm = wRe * stepIm + wIm * stepRe;
    wRe = turned;
  }
  return (position) => {
    const n = position - first;
    const re = sumRe[n + span] - sumRe[n];
    const im = sumIm[n + span] - sumIm[n];
    return (2 * Math.sqrt(re * re + im * im)) / span;
  };
}

/** The amplitude of all frequencies together, as that of a single tone of the same energy. */
export function wholeLevel(tape: Tape, from: number, to: number): Level {
  const { span, first, count } = reach(tape, from, to);
  const { treble } = tape;
  const energy = new Float64Array(count + 1);
  for (let n = 0; n < count; n++) {
    const x = treble[first + n] ?? 0;
    energy[n + 1] = energy[n] + x * x;
  }
  return (position) => Math.sqrt((2 * (energy[position - first + span] - energy[position - first])) / span);
}

/** Where the level at least doubles, each place at its steepest; the steepest first. */
export function findRises(tape: Tape, from: number, to: number, level: Level): Rise[] {
  const span = tape.samples(SPAN_MS);
  const spanLevels: number[] = [];
  for (let position = from; position <= to; position += span) spanLevels.push(level(position));
  const usual = Math.max(medianOf(spanLevels), 1e-9);
  const gainAt = (position: number) => level(position) - level(position - span);

  const rises: Rise[] = [];
  for (let position = from; position <= to; position += STEP) {
    const next = level(position);
    if (next <= usual) continue;
    const last = level(position - span);
    if (next < MIN_GROWTH * last) continue;
    const rise = { position, gain: next - last, crest: next / usual };
    const before = rises[rises.length - 1];
    if (!before || position - before.position > span) rises.push(rise);
    else if (rise.gain > before.gain) rises[rises.length - 1] = rise;
  }
  for (const rise of rises) {
    const near = rise.position;
    for (let position = near - STEP; position <= near + STEP; position++) {
      if (gainAt(position) > gainAt(rise.position)) rise.position = position;
    }
  }
  return rises.sort((a, b) => b.gain - a.gain);
}
