import type { SessionStats } from '#/chrono/acoustic/statistics';
import type { Profiles } from '#/chrono/profiles';
import { conf } from '#/core/conf';
import { evenlySpread, roundTo } from '#/core/math';
import type { DianaProfile, MarcadoraAcousticProfile } from '#/equipment/registry/acousticProfile';
import type { ChronoSession } from '#/equipment/registry/logs';
import type { Bench } from './bench';
import type { ChronoRow } from './session';

const { maxRows, maxSamples } = conf.chronograph.telemetry;

interface States {
  method: ChronoSession['method'];
  detected: number;
  failed: number;
  micSource: string | null;
  demo: boolean;
  hasMarcadora: boolean;
  dianaReady: boolean;
}

interface Input extends Profiles {
  marcadoraId: string;
  stats: SessionStats;
  rows: ChronoRow[];
  dropped?: number;
  clusterCenterFps: number;
  states: States;
  settings: Bench;
}

export type ChronoTelemetry = ReturnType<typeof buildChronoTelemetry>;

export function buildChronoTelemetry(input: Input) {
  const { marcadoraId, states, settings, stats, rows, dropped = 0, clusterCenterFps, marcadora, diana } = input;
  return {
    marcadoraId,
    states,
    settings,
    measurements: {
      ...stats,
      rowsTotal: rows.length,
      rowsOmitted: Math.max(0, rows.length - maxRows),
      rowsDropped: dropped,
      clusterCenterFps,
      rows: rows.slice(0, maxRows),
    },
    sound: { marcadora: marcadora && shotSound(marcadora), diana: diana && plateSound(diana) },
  };
}

const shotSound = ({ clip, clipRateHz, shot, micSource }: MarcadoraAcousticProfile) => ({
  clip: thinned(clip),
  clipRateHz,
  spectrum: thinned(shot.spectrum),
  template: thinned(shot.template),
  rateHz: shot.rateHz,
  blankMs: shot.blankMs,
  shots: shot.shots,
  micSource,
});

const plateSound = ({ clip, clipRateHz, impact, micSource }: DianaProfile) => ({
  clip: thinned(clip),
  clipRateHz,
  template: thinned(impact.template),
  rateHz: impact.rateHz,
  resonanceHz: impact.resonanceHz,
  typicalDtMs: impact.typicalDtMs,
  sdDtMs: impact.sdDtMs,
  shots: impact.shots,
  micSource,
});

function thinned(values: number[] | null | undefined): number[] | null {
  if (!values?.length) return null;
  return evenlySpread(values, maxSamples).map((value) => roundTo(value, 4));
}
