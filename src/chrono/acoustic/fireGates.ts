import type { Samples } from './signal';
import { similarity, spectrumVec } from './signatures';

export interface OnsetGate {
  /** False lets every sound fire. */
  gated: boolean;
  marcadoraSpectrum: readonly number[] | null;
  matchSim: number;
}

export function acousticOnsetFires(raw: Samples, rate: number, gate: OnsetGate): boolean {
  if (!gate.gated) return true;
  if (!gate.marcadoraSpectrum?.length || raw.length === 0) return false;
  return similarity(spectrumVec(raw, rate), gate.marcadoraSpectrum) >= gate.matchSim;
}

export const passesRefractory = (nowMs: number, lastMs: number, refractoryMs: number): boolean =>
  nowMs - lastMs >= refractoryMs;
