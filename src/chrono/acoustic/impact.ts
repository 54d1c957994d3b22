import { conf } from '#/core/conf';
import { findRises, MAX_SUSTAIN, type Rise, SPAN_MS, STEEL_SUSTAIN, sustainOf, toneLevel, wholeLevel } from './rises';
import { nextReport, type Report } from './shotTiming';
import { energyOf, magnitudeSpectrum, peakOf, type Spectrum } from './signal';
import { type Band, type PickOptions, pickImpact, resonanceScore, similarity, spectrumVec } from './signatures';
import { medianOf } from './statistics';
import type { AcousticOnset, Tape } from './tape';
import { rounded, trace, traceOnset } from './trace';

const { signature } = conf.chronograph;

/** Steady noise reaches this multiple of its usual amplitude at one frequency once in some minutes. */
const RING_CREST = 4;
/** The resonance's share of the amplitude in the strike's first span. A clack or an echo has about 0.15. */
const MIN_PURITY = 0.25;
/** A ring is a line this wide to either side; noise has a fifth of the resonance band's energy there. */
const LINE_HZ = 70;
const MIN_LINE_SHARE = 0.55;
/** Each candidate costs a few spectra. */
const MAX_CANDIDATES = 6;
const MAX_MODES = 5;
/** A sound with this share of the report's loudness is the gun's own, unless it is a tone of this purity. */
const GUN_SHARE = 0.15;
const PURE_TONE = 0.85;
/** How far the envelope's edge may lie from the ring's rise. */
const EDGE_MS = 2.5;

export interface ImpactOptions extends Omit<PickOptions, 'rawRateHz'> {
  /** With a resonance, the share of its energy that an impact must have there. */
  minResonanceScore?: number | null;
  /** With a resonance, how much of its ring an impact must keep (`sustainOf`). */
  minSustain?: number;
  /** A sound that resembles it is an echo. */
  shotSpectrum?: readonly number[] | null;
}

interface Candidate extends Rise {
  raw: number[];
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
  trace({
    ...decision,
    found: ring,
    cands,
    baseMed: rounded(baseMed, 4),
    dt: Math.round(impact.tMs - shotMs),
    bPeak: rounded(impact.peak, 3),
    ...(rs === null ? {} : { rs: rounded(rs, 3) }),
    ring,
  });
  if (!ring) return null;
  traceOnset(impact, 'impact');
  return impact;
}

function findCandidates(tape: Tape, from: number, to: number, report: Report, options: ImpactOptions): Candidate[] {
  const { resonanceHz, ringBandHz, minSustain = 0 } = options;
  if (resonanceHz) {
    return ringsAt(tape, from, to, resonanceHz, RING_CREST).filter(({ sustain }) => sustain >= minSustain);
  }
  // A calibration's window is short, and the ring may fill most of it.
  const { impactCrestFloor } = signature;
  const modes = ringBandHz ? modesIn(tape, from, to, ringBandHz) : [];
  const rings = modes.flatMap((hz) => ringsAt(tape, from, to, hz, 1));
  const steel = rings.filter(({ sustain, purity }) => sustain >= STEEL_SUSTAIN || purity >= PURE_TONE);
  if (steel.length > 0) return steel;

  // A target that hardly rings is heard all the same, so that the calibration can say so.
  const isFar = ({ position }: Rise) =>
    tape.env[tape.loudest(position, position + tape.samples(SPAN_MS))] < GUN_SHARE * report.peak;
  const knocks = findRises(tape.rate, from, to, wholeLevel(tape, from, to), impactCrestFloor);
  return withSamples(tape, knocks.filter(isFar));
}

const withSamples = <Found extends Rise>(tape: Tape, rises: Found[]) =>
  rises.slice(0, MAX_CANDIDATES).map((rise) => ({ ...rise, raw: tape.rawSnippet(rise.position) }));

/** Where a tone of that frequency sets in. A slide or an echo rises there too, but as it does at every other. */
function ringsAt(tape: Tape, from: number, to: number, hz: number, minCrest: number) {
  const tone = toneLevel(tape, from, to, hz);
  const rises = findRises(tape.rate, from, to, tone, minCrest).map(({ position, gain }) => {
    const sustain = sustainOf(tone, position, tape.rate);
    const purity = tone(position) / wholeLevel(tape, position, position)(position);
    // Only what lasts of a rise counts: a clack close to the strike is steeper, but gone at once.
    return { position, gain: gain * Math.min(1, sustain), sustain, purity };
  });
  const tonal = rises.filter(({ purity, sustain }) => purity >= MIN_PURITY && sustain <= MAX_SUSTAIN);
  return withSamples(tape, tonal).filter(({ raw }) => {
    const spectrum = magnitudeSpectrum(raw, tape.rate);
    return isLine(spectrum, peakOf(spectrum, hz - LINE_HZ, hz + LINE_HZ));
  });
}

const energyNear = (spectrum: Spectrum, hz: number, width: number) => energyOf(spectrum, hz - width, hz + width);

const isLine = (spectrum: Spectrum, hz: number) =>
  energyNear(spectrum, hz, LINE_HZ) > MIN_LINE_SHARE * energyNear(spectrum, hz, signature.resonanceBandHz);

/** The purest tones in the window, for a plate that is not known yet. The loudest would be the gun's. */
function modesIn(tape: Tape, from: number, to: number, [loHz, hiHz]: Band): number[] {
  const width = signature.resonanceBandHz;
  const lines: { hz: number; share: number }[] = [];
  for (let position = from; position <= to; position += tape.samples(2 * SPAN_MS)) {
    const spectrum = magnitudeSpectrum(tape.rawSnippet(position), tape.rate);
    for (let lo = loHz; lo < hiHz; lo += 2 * width) {
      const hz = peakOf(spectrum, lo, Math.min(hiHz, lo + 2 * width));
      const share = energyNear(spectrum, hz, LINE_HZ / 2) / energyNear(spectrum, hz, width);
      if (hz > 0 && share > MIN_LINE_SHARE) lines.push({ hz, share });
    }
  }
  const purestFirst = lines.sort((a, b) => b.share - a.share).map(({ hz }) => hz);
  const isNew = (hz: number, i: number) => purestFirst.findIndex((other) => Math.abs(other - hz) < LINE_HZ) === i;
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

/** The ground's reflection blurs the ring's rise, so the envelope tells the moment wherever the strike stands out. */
function timeImpact(tape: Tape, position: number): AcousticOnset {
  const near = tape.samples(EDGE_MS);
  const top = tape.loudest(position, position + near);
  const peak = tape.env[top];
  const before = tape.env[tape.loudest(Math.max(0, position - 2 * near), position - near)];
  const edge = peak >= signature.impactCrest * before ? tape.impactLeadingEdge(top, before, peak) : position;
  return tape.onsetAt(top, edge, peak);
}
