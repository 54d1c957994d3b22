import { conf } from '#/core/conf';
import { clamp } from '#/core/math';
import type { ImpactSignature, ShotSignature } from '#/equipment/registry/acousticProfile';
import { MAX_SUSTAIN, STEEL_SUSTAIN, snippetSustain } from './rises';
import {
  bandEnergy,
  energyOf,
  magnitudeSpectrum,
  peakOf,
  type Samples,
  type Spectrum,
  samplesIn,
  totalEnergy,
} from './signal';
import { deviationOf, meanOf, medianOf } from './statistics';

const { signature } = conf.chronograph;

/** Wind and most of a voice lie below, and either can be far louder than a plate 20 m away. */
const RUMBLE_HZ = 1000;
const CLEAR_PEAK = 0.25;
/** A ring is a line in the spectrum, this wide to either side. Noise hardly ever stands out so far. */
const LINE_HZ = 35;
export const MIN_PROMINENCE = 8;

export type Band = readonly [loHz: number, hiHz: number];

/** From a little before `index` to 40 ms after it; 0 where there are no values. */
export function snippetAround(values: Samples, index: number, rate: number): number[] {
  const snippet: number[] = [];
  const last = index + samplesIn(signature.snippetPostMs, rate);
  for (let i = index - samplesIn(signature.snippetPreMs, rate); i <= last; i++) snippet.push(values[i] ?? 0);
  return snippet;
}

/** With its peak at 1. */
export function extractSnippet(envelope: Samples, index: number, rate: number): number[] {
  const snippet = snippetAround(envelope, index, rate);
  const peak = Math.max(...snippet);
  return peak > 0 ? snippet.map((value) => value / peak) : snippet;
}

/** As long as the first; a shorter one counts as zeros beyond its end. */
export const averageSnippets = (snippets: readonly Samples[]): number[] =>
  Array.from(snippets[0] ?? [], (_, i) => meanOf(snippets.map((snippet) => snippet[i] ?? 0)));

/** The mean magnitude in bands of equal width. */
export function spectrumVec(raw: Samples, rate: number): number[] {
  const { mags } = magnitudeSpectrum(raw, rate);
  const firstBin = (band: number) => Math.floor((band * mags.length) / signature.spectrumBands);
  return Array.from({ length: signature.spectrumBands }, (_, band) => {
    const bins = mags.subarray(firstBin(band), firstBin(band + 1));
    return bins.reduce((sum, mag) => sum + mag, 0) / Math.max(1, bins.length);
  });
}

/** The cosine between two vectors, over the length of the shorter. */
export function similarity(a: Samples, b: Samples): number {
  let dot = 0;
  let aa = 0;
  let bb = 0;
  for (let i = 0; i < a.length && i < b.length; i++) {
    dot += a[i] * b[i];
    aa += a[i] * a[i];
    bb += b[i] * b[i];
  }
  return aa > 0 && bb > 0 ? dot / Math.sqrt(aa * bb) : 0;
}

/** The band's share of the energy. */
export function bandRatio(raw: Samples, rate: number, loHz: number, hiHz: number): number {
  const total = totalEnergy(raw, rate);
  return total > 0 ? bandEnergy(raw, rate, loHz, hiHz) / total : 0;
}

/** The share that lies around the resonance, of the energy above the rumble. */
export function resonanceScore(raw: Samples, rate: number, resonanceHz: number): number {
  if (!(resonanceHz > 0)) return 0;
  const spectrum = magnitudeSpectrum(raw, rate);
  const loHz = resonanceHz - signature.resonanceBandHz;
  const total = energyOf(spectrum, Math.min(RUMBLE_HZ, loHz));
  return total > 0 ? energyOf(spectrum, loHz, resonanceHz + signature.resonanceBandHz) / total : 0;
}

/** What one impact rings at; 0 without a clear ring. */
function ringOf(raw: Samples, rate: number): number {
  const { freqs, mags } = magnitudeSpectrum(raw, rate);
  const aboveRumble = { freqs, mags: mags.map((mag, k) => (freqs[k] < RUMBLE_HZ ? 0 : mag)) };
  const hz = peakOf(aboveRumble, signature.resonanceSearchLoHz, signature.resonanceSearchHiHz, CLEAR_PEAK);
  return resonanceScore(raw, rate, hz) >= signature.resonanceMinRatio ? hz : 0;
}

export function ringsLikeSteel(raw: Samples, rate: number): boolean {
  const hz = ringOf(raw, rate);
  const sustain = hz > 0 ? snippetSustain(raw, rate, hz) : 0;
  return sustain >= STEEL_SUSTAIN && sustain <= MAX_SUSTAIN;
}

/** A line's power over the usual one around it, which the plate's other modes don't raise. */
export function prominence({ freqs, mags }: Spectrum, hz: number): number {
  const bin = (at: number) => Math.max(0, Math.round(at / freqs[1]));
  const powers = (width: number) => Array.from(mags.subarray(bin(hz - width), bin(hz + width) + 1), (mag) => mag * mag);
  return hz > 0 ? meanOf(powers(LINE_HZ)) / medianOf(powers(signature.resonanceBandHz)) : 0;
}

/** Whether the tone is in the sound, be it the strongest or not. */
export const hasTone = (raw: Samples, rate: number, hz: number): boolean =>
  prominence(magnitudeSpectrum(raw, rate), hz) >= MIN_PROMINENCE;

/** A plate has several modes and is silent between them, so this is the middle one of the rings and never a mean. */
export function learnResonance(raws: readonly Samples[], rate: number): number {
  // A word or an echo that was taken for a strike brings a tone of its own, which the others lack.
  const isShared = (hz: number) => 2 * raws.filter((raw) => hasTone(raw, rate, hz)).length >= raws.length;
  const ringsOf = (some: readonly Samples[]) => some.map((raw) => ringOf(raw, rate)).filter(isShared);
  const lasting = ringsOf(raws.filter((raw) => ringsLikeSteel(raw, rate)));
  // What swells within the snippet is a slide that came just after the strike.
  const fading = raws.filter((raw) => snippetSustain(raw, rate, ringOf(raw, rate)) <= MAX_SUSTAIN);
  const rings = lasting.length > 0 ? lasting : ringsOf(fading);
  return rings.sort((a, b) => a - b)[rings.length >> 1] ?? 0;
}

export function learnShotSignature(
  snippets: readonly Samples[],
  raws: readonly Samples[],
  rateHz: number,
): ShotSignature {
  const template = averageSnippets(snippets);
  const peakAt = template.indexOf(Math.max(...template));
  const faded = template.findIndex((value, i) => i >= peakAt && value < signature.blankDecayFrac);
  const decayMs = (((faded < 0 ? template.length - 1 : faded) - peakAt) / rateHz) * 1000;
  return {
    template,
    rateHz,
    blankMs: clamp(decayMs, signature.blankFloorMs, signature.blankCeilMs),
    spectrum: averageSnippets(raws.map((raw) => spectrumVec(raw, rateHz))),
    shots: snippets.length,
  };
}

export function learnImpactSignature(
  snippets: readonly Samples[],
  delaysMs: readonly number[],
  rateHz: number,
  resonanceHz: number,
): ImpactSignature {
  return {
    template: averageSnippets(snippets),
    rateHz,
    typicalDtMs: meanOf(delaysMs) || 0,
    sdDtMs: deviationOf(delaysMs) || 0,
    resonanceHz,
    shots: snippets.length,
  };
}

export interface ImpactCandidate {
  tMs: number;
  peak: number;
  raw: Samples;
}

export interface PickOptions {
  blankMs: number;
  minWinMs: number;
  maxWinMs: number;
  /** The delay to expect and its spread. */
  typicalDtMs?: number;
  sdDtMs?: number;
  resonanceHz?: number | null;
  /** Scores the candidates where no resonance is known. */
  ringBandHz?: Band;
  /** Without it the candidates are scored by their peaks. */
  rawRateHz?: number;
}

export function pickImpact<Candidate extends ImpactCandidate>(
  shotMs: number,
  candidates: readonly Candidate[],
  options: PickOptions,
): Candidate | null {
  const opensMs = shotMs + Math.max(options.blankMs, options.minWinMs);
  let best: Candidate | null = null;
  let bestScore = Number.NEGATIVE_INFINITY;
  for (const candidate of candidates) {
    if (candidate.tMs < opensMs || candidate.tMs > shotMs + options.maxWinMs) continue;
    const score = soundScore(candidate, options) * delayWeight(candidate.tMs - shotMs, options);
    if (score > bestScore) {
      best = candidate;
      bestScore = score;
    }
  }
  return best;
}

function soundScore({ raw, peak }: ImpactCandidate, { resonanceHz, ringBandHz, rawRateHz }: PickOptions): number {
  if (!rawRateHz || raw.length === 0) return peak;
  if (resonanceHz) return resonanceScore(raw, rawRateHz, resonanceHz);
  return ringBandHz ? bandRatio(raw, rawRateHz, ...ringBandHz) : peak;
}

function delayWeight(delayMs: number, { typicalDtMs = 0, sdDtMs = 0 }: PickOptions): number {
  if (!(typicalDtMs > 0)) return 1;
  const z = (delayMs - typicalDtMs) / (Math.max(sdDtMs, signature.dtPriorSdFloorMs) * signature.dtPriorWiden);
  return Math.exp(-0.5 * z * z);
}
