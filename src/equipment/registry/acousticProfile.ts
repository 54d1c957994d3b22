import { parseJson } from '#/core/json';

/** How a replica's shot sounds. */
export interface ShotSignature {
  /** Envelope, its peak at 1. */
  template: number[];
  rateHz: number;
  /** How long the shot drowns every other sound. */
  blankMs: number;
  /** Mean magnitude of each band, from 0 Hz up. */
  spectrum: number[];
  /** How many shots it was learned from. */
  shots: number;
}

/** How a BB sounds on the steel plate. */
export interface ImpactSignature {
  template: number[];
  rateHz: number;
  typicalDtMs: number;
  sdDtMs: number;
  /** What the plate rings at; 0 when that was not found. */
  resonanceHz: number;
  shots: number;
}

interface Recording {
  version: number;
  /** Raw samples of one of the sounds, full scale ±1. */
  clip: number[] | null;
  clipRateHz: number;
  micSource: string | null;
  calibratedAt: string;
}

/** One for each replica. */
export interface MarcadoraAcousticProfile extends Recording {
  shot: ShotSignature;
}

/** One for the device: the steel plate. */
export interface DianaProfile extends Recording {
  impact: ImpactSignature;
}

export const PROFILE_VERSION = 2;

export function parseMarcadoraAcoustic(json: string | null | undefined): MarcadoraAcousticProfile | null {
  const stored = parseJson(json) as Partial<MarcadoraAcousticProfile> | null;
  if (!Array.isArray(stored?.shot?.template)) return null;
  return { version: stored.version ?? PROFILE_VERSION, shot: stored.shot, ...recordingOf(stored, stored.shot.rateHz) };
}

export function parseDianaProfile(json: string | null | undefined): DianaProfile | null {
  const stored = parseJson(json) as Partial<DianaProfile> | null;
  if (stored?.impact == null) return null;
  const { version, impact } = stored;
  return { version: version ?? PROFILE_VERSION, impact, ...recordingOf(stored, impact.rateHz) };
}

export const serializeMarcadoraAcoustic = ({ version, shot, ...rest }: MarcadoraAcousticProfile): string =>
  JSON.stringify({ version, shot, ...recordingOf(rest, shot.rateHz) });

export const serializeDianaProfile = ({ version, impact, ...rest }: DianaProfile): string =>
  JSON.stringify({ version, impact, ...recordingOf(rest, impact.rateHz) });

function recordingOf({ clip, clipRateHz, micSource, calibratedAt }: Partial<Recording>, rateHz: number) {
  return {
    clip: clip ?? null,
    clipRateHz: clipRateHz ?? rateHz,
    micSource: micSource ?? null,
    calibratedAt: calibratedAt ?? '',
  };
}
