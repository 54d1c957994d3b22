import { conf } from '#/core/conf';
import {
  findRises,
  forerunOf,
  MAX_SUSTAIN,
  type Rise,
  SPAN_MS,
  STEEL_SUSTAIN,
  sustainOf,
  toneLevel,
  usualLevel,
  wholeLevel,
} from './rises';
import { nextReport, type Report } from './shotTiming';
import { magnitudeSpectrum, peakOf } from './signal';
import {
  type Band,
  MIN_PROMINENCE,
  type PickOptions,
  pickImpact,
  prominence,
  resonanceScore,
  similarity,
  spectrumVec,
} from './signatures';
import { medianOf } from './statistics';
import type { AcousticOnset, Tape } from './tape';
import { rounded, trace, traceOnset } from './trace';

const { signature } = conf.chronograph;

/** Steady noise reaches this multiple of its usual amplitude at one frequency once in some minutes. */
const RING_CREST = 4;
/** Where the span begins and ends, before the report, in which the gun is still quiet. */
const CALM_MS = [250, 100];
/** The resonance's share of the amplitude in the strike's first span. A clack or an echo has about 0.15. */
const MIN_PURITY = 0.25;
/** How far from the learned pitch a plate may ring. */
const DRIFT_HZ = 70;
/** The shot's reverberation has no line that stands out so far. */
const STEEL_PROMINENCE = 25;
/**
 * Reverberation and beating modes swell again and again. A strike stands out, and was not there a moment ago.
 * Only a ring that stands out beyond doubt may follow a clack of its own pitch.
 */
const CLEAR = { prominence: 14, forerun: 0.7, beyondDoubt: 500 };
/** Each candidate costs a few spectra. */
const MAX_CANDIDATES = 6;
const MAX_MODES = 5;
/** A sound with this share of the report's loudness is the gun's own, unless it is a tone of this purity. */
const GUN_SHARE = 0.15;
const PURE_TONE = 0.85;
/** How far the envelope's edge may lie before the ring's rise, and its peak after it. */
const EDGE_MS = { before: 5, after: 2.5 };
/** An edge that lies farther before the ring's rise is an echo's or a clack's, which hides the strike's own. */
const HIDDEN_MS = 3;

export interface ImpactOptions extends Omit<PickOptions, 'rawRateHz'> {
  /** With a resonance, the share of its energy that an impact must have there. */
  minResonanceScore?: number | null;
  /** With a resonance, how much of its ring the plate is known to keep (`sustainOf`). */
  plateSustain?: number;
  /** A sound that resembles it is an echo. */
  shotSpectrum?: readonly number[] | null;
}

interface Candidate extends Rise {
  raw: number[];
  /** It may as well be a swell of an older sound, so its time can't be trusted. */
  doubtful?: boolean;
}

/** The BB's strike after a shot, or null. The window counts from the report's edge. */
export function findImpact(tape: Tape, report: Report, options: ImpactOptions): AcousticOnset | null {
  const opens = tape.samples(Math.max(options.blankMs, options.minWinMs));
  const from = report.edge + opens;
  // From the moment when the next shot's BB can arrive, a strike may be that one's.
  const to = Math.min(tape.length - 1, report.edge + tape.samples(options.maxWinMs), nextReport(tape, report) + opens);
  if (!(from >= 1 && to > from)) return null;

  const shotMs = tape.msAt(report.edge);
  const baseMed = medianOf(Array.from({ length: 101 }, (_, i) => tape.env[from + Math.floor(((to - from) * i) / 100)]));
  const decision = { k: 'impact', shotMs: Math.round(shotMs), found: false };
  const candidates = findCandidates(tape, from, to, report, options);
  const cands = candidates.length;
  if (cands === 0) {
    const winMaxPeak = rounded(tape.env[tape.loudest(from, to)], 3);
    trace({ ...decision, why: 'no-peak', baseMed: rounded(baseMed, 4), winMaxPeak });
    return null;
  }
  const unlikeShot = candidates.filter(({ raw }) => !isEcho(raw, tape.rate, options));
  if (unlikeShot.length === 0) {
    trace({ ...decision, why: 'all-look-like-shot', cands });
    return null;
  }

  const { pick, rs, ring } = choose(tape, shotMs, unlikeShot, options);
  const impact = timeImpact(tape, pick.position);
  // Only a pitch that is known places the ring's rise well enough to judge the edge by it.
  const isHidden = Boolean(options.resonanceHz) && tape.msAt(pick.position) - impact.tMs > HIDDEN_MS;
  const found = ring && !pick.doubtful && !isHidden;
  trace({
    ...decision,
    found,
    cands,
    baseMed: rounded(baseMed, 4),
    dt: Math.round(impact.tMs - shotMs),
    bPeak: rounded(impact.peak, 3),
    ...(rs === null ? {} : { rs: rounded(rs, 3) }),
    ring,
  });
  if (!found) return null;
  traceOnset(impact, 'impact');
  return impact;
}

function findCandidates(tape: Tape, from: number, to: number, report: Report, options: ImpactOptions): Candidate[] {
  const { resonanceHz, ringBandHz, plateSustain = 0 } = options;
  if (resonanceHz) {
    // A damped plate dies as fast as a clack, so that tells nothing.
    const isSteel = plateSustain >= STEEL_SUSTAIN;
    const rings = ringsAt(tape, from, to, resonanceHz, report, RING_CREST);
    return isSteel
      ? byWhatLasts(rings.filter(({ sustain }) => sustain >= Math.min(STEEL_SUSTAIN, plateSustain / 3)))
      : rings;
  }
  // A calibration's window is short, and the ring may fill most of it.
  const { impactCrestFloor } = signature;
  const modes = ringBandHz ? modesIn(tape, from, to, ringBandHz) : [];
  const rings = modes.flatMap((hz) => ringsAt(tape, from, to, hz, report, 1));
  const steel = rings.filter(
    ({ sustain, standsOut, purity }) =>
      (sustain >= STEEL_SUSTAIN && standsOut >= STEEL_PROMINENCE) || purity >= PURE_TONE,
  );
  if (steel.length > 0) return byWhatLasts(steel);

  // A target that hardly rings is heard all the same, so that the calibration can say so.
  const isFar = ({ position }: Rise) =>
    tape.env[tape.loudest(position, position + tape.samples(SPAN_MS))] < GUN_SHARE * report.peak;
  const damped = rings.filter(isFar);
  if (damped.length > 0) return damped;
  const whole = wholeLevel(tape, from, to);
  const knocks = findRises(tape.rate, from, to, whole, impactCrestFloor * usualLevel(tape.rate, from, to, whole));
  return withSamples(tape, knocks.filter(isFar));
}

/** A clack close to the strike rises more steeply, but is gone at once. */
const byWhatLasts = (rings: (Candidate & { sustain: number })[]): Candidate[] =>
  rings.map((ring) => ({ ...ring, gain: ring.gain * Math.min(1, ring.sustain) }));

const withSamples = <Found extends Rise>(tape: Tape, rises: Found[]) =>
  rises.slice(0, MAX_CANDIDATES).map((rise) => ({ ...rise, raw: tape.rawSnippet(rise.position) }));

/** Where a tone of that frequency sets in. A slide or an echo rises there too, but as it does at every other. */
function ringsAt(tape: Tape, from: number, to: number, hz: number, report: Report, minCrest: number) {
  const tone = toneLevel(tape, from, to, hz);
  // A free-hanging plate rings through the whole window, so the calm before the shot counts too.
  const [calmFrom, calmTo] = CALM_MS.map((ms) => report.edge - tape.samples(ms));
  const calm = usualLevel(tape.rate, calmFrom, calmTo, toneLevel(tape, calmFrom, calmTo, hz));
  const least = minCrest * Math.min(calm, usualLevel(tape.rate, from, to, tone));
  const rises = findRises(tape.rate, from, to, tone, least).map((rise) => ({
    ...rise,
    sustain: sustainOf(tone, rise.position, tape.rate),
    purity: tone(rise.position) / wholeLevel(tape, rise.position, rise.position)(rise.position),
  }));
  const tonal = rises.filter(({ purity, sustain }) => purity >= MIN_PURITY && sustain <= MAX_SUSTAIN);
  return withSamples(tape, tonal).flatMap((ring) => {
    const spectrum = magnitudeSpectrum(ring.raw, tape.rate);
    const standsOut = prominence(spectrum, peakOf(spectrum, hz - DRIFT_HZ, hz + DRIFT_HZ));
    const mayBeOld = standsOut < CLEAR.beyondDoubt && forerunOf(tone, ring.position, tape.rate) > CLEAR.forerun;
    const doubtful = standsOut < CLEAR.prominence || mayBeOld;
    return standsOut >= MIN_PROMINENCE ? { ...ring, standsOut, doubtful } : [];
  });
}

/** The purest tones in the window, for a plate that is not known yet. The loudest would be the gun's. */
function modesIn(tape: Tape, from: number, to: number, [loHz, hiHz]: Band): number[] {
  const width = 2 * signature.resonanceBandHz;
  const lines: { hz: number; standsOut: number }[] = [];
  for (let position = from; position <= to; position += tape.samples(2 * SPAN_MS)) {
    const spectrum = magnitudeSpectrum(tape.rawSnippet(position), tape.rate);
    for (let lo = loHz; lo < hiHz; lo += width) {
      const hz = peakOf(spectrum, lo, Math.min(hiHz, lo + width));
      const standsOut = prominence(spectrum, hz);
      if (standsOut >= MIN_PROMINENCE) lines.push({ hz, standsOut });
    }
  }
  const purestFirst = lines.sort((a, b) => b.standsOut - a.standsOut).map(({ hz }) => hz);
  const isNew = (hz: number, i: number) => purestFirst.findIndex((other) => Math.abs(other - hz) < DRIFT_HZ) === i;
  return purestFirst.filter(isNew).slice(0, MAX_MODES);
}

function isEcho(raw: number[], rate: number, { shotSpectrum }: ImpactOptions): boolean {
  return !!shotSpectrum?.length && similarity(spectrumVec(raw, rate), shotSpectrum) >= signature.shotRejectSim;
}

/** The steepest rise that passes the score test; where none does, the steepest, with `ring` false. */
function choose(tape: Tape, shotMs: number, candidates: Candidate[], options: ImpactOptions) {
  const { resonanceHz, minResonanceScore, typicalDtMs, sdDtMs } = options;
  const scored = candidates.map((pick) => {
    const rs = resonanceHz && minResonanceScore != null ? resonanceScore(pick.raw, tape.rate, resonanceHz) : null;
    const ring = rs === null || rs >= (minResonanceScore ?? 0);
    return { tMs: tape.msAt(pick.position), peak: pick.gain, raw: pick.raw, pick, rs, ring };
  });
  const ringing = scored.filter(({ ring }) => ring);
  const anyTime = { blankMs: 0, minWinMs: 0, maxWinMs: Number.POSITIVE_INFINITY };
  return pickImpact(shotMs, ringing, { ...anyTime, typicalDtMs, sdDtMs }) ?? scored[0];
}

/** Reflections and other modes blur the ring's rise, so the envelope tells the moment wherever the strike stands out. */
function timeImpact(tape: Tape, position: number): AcousticOnset {
  const [lead, lag] = [tape.samples(EDGE_MS.before), tape.samples(EDGE_MS.after)];
  const top = tape.loudest(position - lag, position + lag);
  const peak = tape.env[top];
  const before = tape.env[tape.loudest(Math.max(0, position - lead - lag), position - lead)];
  const edge = peak >= signature.impactCrest * before ? tape.impactLeadingEdge(top, before, peak) : position;
  return tape.onsetAt(top, edge, peak);
}
