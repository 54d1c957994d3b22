import { energyJ, mpsFromFps, recommendedBb } from '#/ballistics/physics';
import { effectiveRangeM, flatHopFraction, metrics } from '#/ballistics/solvers';
import { type ShotParams, simulate } from '#/ballistics/trajectory';
import { conf } from '#/core/conf';

const { atmos, diameterMm, zeroDistM, sightCm, shotHeightM } = conf.tools.defaults;
const MIN_ZERO_M = 5;

/** A level shot in still standard air, whatever the hop-up settings say. */
const STANDARD_SHOT: Omit<ShotParams, 'v0' | 'massG'> = {
  diameterMm,
  hopFraction: 0,
  inclineDeg: 0,
  launchHeightM: shotHeightM,
  sightHeightM: sightCm / 100,
  zeroM: zeroDistM,
  atmos: { tempC: atmos.tempC, humidity: atmos.humidityPct, altitudeM: atmos.altitudeM },
  wind: { headwind: 0, crosswind: 0 },
};

interface Reach {
  effectiveM: number;
  /** Where the BB meets the ground with the hop dialled flat for the effective range. */
  fallM: number;
  /** Lightest and heaviest BB, in grams. */
  recommendedG: [number, number];
}

/** Null where there is no shot. */
export function reach(massG: number, fps: number): Reach | null {
  const v0 = mpsFromFps(fps);
  const muzzleJ = energyJ(massG, v0);
  if (!(v0 > 0 && muzzleJ > 0 && muzzleJ < Number.POSITIVE_INFINITY)) return null;
  const shot = { ...STANDARD_SHOT, v0, massG };
  const effectiveM = effectiveRangeM(shot);
  const flat = { ...shot, hopFraction: flatHopFraction({ ...shot, zeroM: Math.max(MIN_ZERO_M, effectiveM) }) };
  return { effectiveM, fallM: metrics(simulate(flat), flat).groundRangeM, recommendedG: recommendedBb(muzzleJ) };
}
