import type { HopupConfig } from '#/ballistics/hopupStore';
import { BB_MASSES, energyJ, fpsForMass, mpsForEnergy, mpsFromFps, windComponents } from '#/ballistics/physics';
import {
  type CoachTip,
  coach,
  EFFECTIVE_ENERGY_J,
  effectiveRangeM,
  flatHopFraction,
  heavierMass,
  metrics,
  REACH_TOLERANCE_M,
  solveLaunchAngle,
  type TrajectoryMetrics,
} from '#/ballistics/solvers';
import { energyAt, type ShotParams, simulate, type Trajectory } from '#/ballistics/trajectory';
import { distText } from '#/ballistics/units';
import { conf } from '#/core/conf';
import type { Units } from '#/i18n/languages';
import { fmt } from '#/i18n/numbers';

const { defaults } = conf.tools;
/** Stands in for a target distance that is no number. */
const FALLBACK_TARGET_M = 40;
const MIN_FLAT_M = 5;

export interface LabInput {
  /** As typed; counts only while the speed is not derived from the chronograph reading. */
  fps: number;
  massG: number;
  targetM: number;
  /** Set by hand; null follows the flat hop. */
  hop: number | null;
  config: HopupConfig;
}

export interface LabShot {
  params: ShotParams;
  trajectory: Trajectory;
  metrics: TrajectoryMetrics;
  /** The target lies within the effective range. */
  reachesTarget: boolean;
  /** Null when the BB comes down before the target. */
  energyAtTargetJ: number | null;
  holdoverDeg: number | null;
  /** A heavier BB that would hit a target out of reach with the same muzzle energy. */
  heavierMassG: number | null;
}

export interface LabSolution {
  /** In force; NaN when there is no reading to derive it from. */
  fps: number;
  targetM: number;
  effectiveRangeM: number;
  /** Carries the BB flat to the target, or as far as it is effective. */
  flatHop: number;
  hop: number;
  /** Null while the inputs make no shot. */
  shot: LabShot | null;
  /** What the effective range was computed from. */
  base: ShotParams;
  minEnergyJ: number;
}

/**
 * Everything the hop-up lab shows of a shot. Given its `last` answer, it computes only what the change of inputs
 * touches, and returns that same record when there is none.
 */
export function solveLab(
  { fps: typedFps, massG, targetM: typedM, hop: manualHop, config }: LabInput,
  last?: LabSolution,
): LabSolution {
  const fps = config.chronoLock ? fpsForMass(config.chronoFps, config.chronoMassG, massG) : typedFps;
  const targetM = Number.isFinite(typedM) ? typedM : FALLBACK_TARGET_M;
  const minEnergyJ = config.eMinJ > 0 ? config.eMinJ : EFFECTIVE_ENERGY_J;
  const base: ShotParams = {
    v0: mpsFromFps(fps),
    massG,
    diameterMm: config.diameterMm || defaults.diameterMm,
    hopFraction: 0,
    inclineDeg: 0,
    slopeDeg: config.inclineDeg,
    launchHeightM: config.shotHeightM,
    sightHeightM: config.sightCm / 100,
    zeroM: 0,
    zeroZ: 0,
    atmos: {
      tempC: config.tempC,
      humidity: config.humidityPct || defaults.atmos.humidityPct,
      altitudeM: config.altitudeM,
    },
    wind: windComponents(config.shotDirDeg, config.windFromDeg, config.windMps),
  };
  const inputs = { fps, targetM, base, minEnergyJ };
  if (!(base.v0 > 0 && massG > 0 && targetM > 0))
    return { ...inputs, effectiveRangeM: 0, flatHop: 0, hop: manualHop ?? 0, shot: null };

  const known = last?.shot && last.minEnergyJ === minEnergyJ && sameShot(last.base, base) ? last : null;
  const rangeM = known ? known.effectiveRangeM : effectiveRangeM(base, minEnergyJ);
  const flatUpTo = (distanceM: number) => Math.min(distanceM, rangeM || distanceM);
  const flatM = flatUpTo(targetM);
  const flatHop =
    known && flatUpTo(known.targetM) === flatM
      ? known.flatHop
      : flatHopFraction({ ...base, zeroM: Math.max(MIN_FLAT_M, flatM) });
  const hop = manualHop ?? flatHop;
  if (known?.targetM === targetM && known.hop === hop) return known;

  const params = { ...base, zeroM: targetM, hopFraction: hop };
  const trajectory = simulate(params);
  const path = metrics(trajectory, params);
  const reachesTarget = targetM <= rangeM + REACH_TOLERANCE_M;
  const arrives = path.groundRangeM >= targetM - REACH_TOLERANCE_M;
  return {
    ...inputs,
    effectiveRangeM: rangeM,
    flatHop,
    hop,
    shot: {
      params,
      trajectory,
      metrics: path,
      reachesTarget,
      energyAtTargetJ: arrives ? energyAt(trajectory, targetM) : null,
      holdoverDeg: reachesTarget ? solveLaunchAngle(params, targetM, 0) : null,
      heavierMassG: reachesTarget ? null : heavierThatHits(params, targetM, minEnergyJ),
    },
  };
}

function sameShot(a: ShotParams, b: ShotParams): boolean {
  return (
    a.v0 === b.v0 &&
    a.massG === b.massG &&
    a.diameterMm === b.diameterMm &&
    a.slopeDeg === b.slopeDeg &&
    a.launchHeightM === b.launchHeightM &&
    a.sightHeightM === b.sightHeightM &&
    a.atmos.tempC === b.atmos.tempC &&
    a.atmos.humidity === b.atmos.humidity &&
    a.atmos.altitudeM === b.atmos.altitudeM &&
    a.wind.headwind === b.wind.headwind &&
    a.wind.crosswind === b.wind.crosswind
  );
}

/** The next heavier BB that gets to the target, provided that it arrives with enough energy. */
function heavierThatHits(params: ShotParams, targetM: number, minEnergyJ: number): number | null {
  const muzzleJ = energyJ(params.massG, params.v0);
  // Asked first, because these flights end early and mostly settle that there is none.
  const effective = BB_MASSES.filter((massG) => {
    if (massG <= params.massG) return false;
    const heavier = { ...params, massG, v0: mpsForEnergy(massG, muzzleJ) };
    return effectiveRangeM(heavier, minEnergyJ) >= targetM - REACH_TOLERANCE_M;
  });
  if (effective.length === 0) return null;
  const next = heavierMass(params, targetM, 0, BB_MASSES);
  return next !== null && effective.includes(next) ? next : null;
}

/** What the lab advises, in the order in which it is read. */
export function labTips({ shot, flatHop, targetM, effectiveRangeM }: LabSolution, units: Units): CoachTip[] {
  if (!shot) return [];
  const m = distText(targetM, units);
  const { holdoverDeg, heavierMassG, energyAtTargetJ } = shot;

  if (shot.reachesTarget) {
    const tips = coach(shot.metrics, shot.params, flatHop);
    if (holdoverDeg !== null && holdoverDeg >= 1)
      tips.unshift({ severity: 'good', key: 'tools.hop_tip_elevate', vars: { deg: fmt(holdoverDeg, 1), m } });
    return tips;
  }

  const j = energyAtTargetJ === null ? '<0.1' : fmt(energyAtTargetJ, 2);
  return [
    { severity: 'bad', key: 'tools.hop_tip_no_power', vars: { m, j, eff: distText(effectiveRangeM, units) } },
    heavierMassG === null
      ? { severity: 'good', key: 'tools.hop_tip_impossible_fix' }
      : { severity: 'good', key: 'tools.hop_tip_heavier_reaches', vars: { g: fmt(heavierMassG, 2), m } },
  ];
}
