import { conf } from '#/core/conf';
import { type Samples, samplesIn } from './signal';
import { medianOf } from './statistics';

/** A level is taken over this time: the next such span is held against the last. */
export const SPAN_MS = 8;
/** Steel rings on with at least this share, where a slide's or a gearbox's own tones have died. */
export const STEEL_SUSTAIN = 0.12;
/** A ring only fades; what swells is a voice, a motor or another sound after it. */
export const MAX_SUSTAIN = 1.2;
const MIN_GROWTH = 2;
/** The levels are scanned in steps of this many samples. */
const STEP = 4;

/** The level of the span that begins at a position of the tape. */
export type Level = (position: number) => number;

export interface Rise {
  position: number;
  gain: number;
}

interface Sound {
  treble: Samples;
  rate: number;
}

/** The positions that a level must know for a search from `from` to `to`. */
function reach(rate: number, from: number, to: number) {
  const span = samplesIn(SPAN_MS, rate);
  return { span, first: from - 4 * span, count: to - from + 9 * span };
}

/** The amplitude at one frequency. */
export function toneLevel({ treble, rate }: Sound, from: number, to: number, hz: number): Level {
  const { span, first, count } = reach(rate, from, to);
  const sumRe = new Float64Array(count + 1);
  const sumIm = new Float64Array(count + 1);
  const stepRe = Math.cos((2 * Math.PI * hz) / rate);
  const stepIm = Math.sin((2 * Math.PI * hz) / rate);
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
export function wholeLevel({ treble, rate }: Sound, from: number, to: number): Level {
  const { span, first, count } = reach(rate, from, to);
  const energy = new Float64Array(count + 1);
  for (let n = 0; n < count; n++) {
    const x = treble[first + n] ?? 0;
    energy[n + 1] = energy[n] + x * x;
  }
  return (position) => Math.sqrt((2 * (energy[position - first + span] - energy[position - first])) / span);
}

/** The share of a level that lasts through the third and the fourth span. */
export function sustainOf(level: Level, position: number, rate: number): number {
  const span = samplesIn(SPAN_MS, rate);
  return Math.min(level(position + 2 * span), level(position + 3 * span)) / level(position) || 0;
}

/** The most that a level had in the three spans before, as a share of what it has here. */
export function forerunOf(level: Level, position: number, rate: number): number {
  const span = samplesIn(SPAN_MS, rate);
  return Math.max(level(position - span), level(position - 2 * span), level(position - 3 * span)) / level(position);
}

/** `sustainOf` for one frequency of a raw snippet. */
export function snippetSustain(raw: Samples, rate: number, hz: number): number {
  const strike = samplesIn(conf.chronograph.signature.snippetPreMs, rate);
  return sustainOf(toneLevel({ treble: raw, rate }, strike, strike, hz), strike, rate);
}

export function usualLevel(rate: number, from: number, to: number, level: Level): number {
  const levels: number[] = [];
  for (let position = from; position <= to; position += samplesIn(SPAN_MS, rate)) levels.push(level(position));
  return Math.max(medianOf(levels), 1e-9);
}

/** Where the level at least doubles, to more than `least`: each place at its steepest; the steepest first. */
export function findRises(rate: number, from: number, to: number, level: Level, least: number): Rise[] {
  const span = samplesIn(SPAN_MS, rate);
  const gainAt = (position: number) => level(position) - level(position - span);

  const rises: Rise[] = [];
  for (let position = from; position <= to; position += STEP) {
    const next = level(position);
    if (next <= least) continue;
    const last = level(position - span);
    if (next < MIN_GROWTH * last) continue;
    const rise = { position, gain: next - last };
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
