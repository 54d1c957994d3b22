import { mpsFromFps } from '#/ballistics/physics';
import {
  type CoachTip,
  EFFECTIVE_ENERGY_J,
  effectiveRangeM,
  metrics,
  REACH_TOLERANCE_M,
  solveLaunchAngle,
} from '#/ballistics/solvers';
import { energyAt, type ShotParams, simulate } from '#/ballistics/trajectory';
import { clamp } from '#/core/math';

export interface ViabilityVerdict {
  /** The target lies within the effective range. */
  effective: boolean;
  effRangeM: number;
  tips: CoachTip[];
}

/** A smaller holdover is not worth a tip. */
const LEAST_HOLDOVER_DEG = 1;

const metres = (distM: number) => `${Math.round(distM)} m`;

function holdoverTips(params: ShotParams, distM: number): CoachTip[] {
  const deg = solveLaunchAngle(params, distM, 0);
  if (deg === null || deg < LEAST_HOLDOVER_DEG) return [];
  return [{ severity: 'good', key: 'tools.hop_tip_elevate', vars: { deg: deg.toFixed(1), m: metres(distM) } }];
}

function outOfRangeTips(params: ShotParams, distM: number, effRangeM: number): CoachTip[] {
  const trajectory = simulate(params);
  const arrives = metrics(trajectory, params).groundRangeM >= distM - REACH_TOLERANCE_M;
  const j = arrives ? energyAt(trajectory, distM).toFixed(2) : '<0.1';
  return [
    { severity: 'bad', key: 'tools.hop_tip_no_power', vars: { m: metres(distM), j, eff: metres(effRangeM) } },
    { severity: 'good', key: 'tools.hop_tip_impossible_fix' },
  ];
}

/** Whether a replica can really hit at a distance, in still standard air. Flies several trajectories. */
export function targetViability(
  fps: number,
  hopPct: number,
  bbG: number,
  distM: number,
  minEnergyJ = EFFECTIVE_ENERGY_J,
): ViabilityVerdict {
  const params: ShotParams = {
    v0: mpsFromFps(fps),
    massG: bbG,
    diameterMm: 6,
    zeroM: distM,
    sightHeightM: 0.025,
    launchHeightM: 1.5,
    atmos: { tempC: 20, humidity: 50, altitudeM: 0 },
    wind: { headwind: 0, crosswind: 0 },
    hopFraction: clamp(hopPct / 100, 0, 1),
    inclineDeg: 0,
  };
  const effRangeM = effectiveRangeM(params, minEnergyJ > 0 ? minEnergyJ : EFFECTIVE_ENERGY_J);
  const effective = distM <= effRangeM + REACH_TOLERANCE_M;
  const tips = effective ? holdoverTips(params, distM) : outOfRangeTips(params, distM, effRangeM);
  return { effective, effRangeM, tips };
}
