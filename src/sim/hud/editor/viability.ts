import { type CoachTip, EFFECTIVE_ENERGY_J, effectiveRangeM, metrics, REACH_TOLERANCE_M } from '#/ballistics/solvers';
import { energyAt, type ShotParams, simulate } from '#/ballistics/trajectory';
import { clamp } from '#/core/math';
import { shotParams, sightSuperElev } from '#/sim/engine/shot/flight';

export interface ViabilityVerdict {
  /** The target lies within the effective range. */
  effective: boolean;
  effRangeM: number;
  tips: CoachTip[];
}

/** A smaller holdover is not worth a tip: without it the BB still meets the body that was aimed at. */
const LEAST_HOLDOVER_DEG = 0.5;

const metres = (distM: number) => `${Math.round(distM)} m`;

/** The zero has raised the barrel already, so only the difference is left to the player. */
function holdoverTips(fps: number, hopFraction: number, bbG: number, zeroM: number, distM: number): CoachTip[] {
  const deg = sightSuperElev(fps, hopFraction, bbG, distM) - sightSuperElev(fps, hopFraction, bbG, zeroM);
  if (deg < LEAST_HOLDOVER_DEG) return [];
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
  zeroM: number,
  distM: number,
  minEnergyJ = EFFECTIVE_ENERGY_J,
): ViabilityVerdict {
  const hopFraction = clamp(hopPct / 100, 0, 1);
  const params = shotParams(0, fps, hopFraction, 0, bbG);
  const effRangeM = effectiveRangeM(params, minEnergyJ > 0 ? minEnergyJ : EFFECTIVE_ENERGY_J);
  const effective = distM <= effRangeM + REACH_TOLERANCE_M;
  const tips = effective ? holdoverTips(fps, hopFraction, bbG, zeroM, distM) : outOfRangeTips(params, distM, effRangeM);
  return { effective, effRangeM, tips };
}
