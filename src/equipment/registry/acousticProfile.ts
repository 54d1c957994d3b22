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
  try {
    const stored: Partial<MarcadoraAcousticProfile> | null = JSON.parse(json || 'null');
    if (!Array.isArray(stored?.shot?.template)) return null;
    const { version, shot, clip, clipRateHz, micSource, calibratedAt } = stored;
    return {
      version: version ?? PROFILE_VERSION,
      shot,
      clip: clip ?? null,
      clipRateHz: clipRateHz ?? shot.rateHz,
      micSource: micSource ?? null,
      calibratedAt: calibratedAt ?? '',
    };
  } catch {
    return null;
  }
}
