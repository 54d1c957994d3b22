import { energyJ, fpsForMass, mpsFromFps } from '#/ballistics/physics';
import { conf } from '#/core/conf';
import type { ShotSetup } from './repository';

const { defaults } = conf.tools;

/** What a setup holds only above 0. */
export const SPEEDS_AND_MASSES = ['fps', 'bbMassG', 'chronoFps', 'chronoMassG'] as const;

const given = (value: number | undefined) => (value && value > 0 ? value : undefined);

/** The speed and BB that the range fires with. A setup without a speed has that of its chronograph reading. */
export function shotOf({ fps, bbMassG, chronoFps, chronoMassG }: ShotSetup): Pick<ShotSetup, 'fps' | 'bbMassG'> {
  if (fps != null || !chronoFps || !chronoMassG) return { fps, bbMassG };
  const massG = bbMassG ?? chronoMassG;
  return { fps: Math.round(fpsForMass(chronoFps, chronoMassG, massG)), bbMassG: massG };
}

/** Whether the speed is the one that the chronograph reading gives the setup's BB, so that it goes with both. */
export const followsReading = ({ fps = 0, bbMassG = 0, chronoFps = 0, chronoMassG = 0 }: ShotSetup): boolean =>
  Math.abs(fps - fpsForMass(chronoFps, chronoMassG, bbMassG)) <= 0.5;

export const hasSameReading = (a: ShotSetup, b: ShotSetup): boolean =>
  a.chronoFps === b.chronoFps && a.chronoMassG === b.chronoMassG;

/** `next` may have another chronograph reading than `setup`. The speed goes with it, unless it was typed. */
export function withItsSpeed(setup: ShotSetup, next: ShotSetup): ShotSetup {
  const { bbMassG = 0, fpsFrom } = setup;
  const { chronoFps = 0, chronoMassG = 0 } = next;
  const fps = Math.round(fpsForMass(chronoFps, chronoMassG, bbMassG));
  if (hasSameReading(setup, next) || !(fps > 0) || !followsReading(setup)) return next;
  return { ...next, fps, fpsFrom: fpsFrom && { fps: chronoFps, massG: chronoMassG, at: new Date().toISOString() } };
}

/**
 * The speed and BB that the tools derive from: the chronograph reading, else the shot of the setup, else the defaults. A
 * speed without a BB of its own takes the other one that the player named.
 */
export function readingOf(setup: ShotSetup = {}): { chronoFps: number; chronoMassG: number } {
  const [fps, bbMassG, chronoFps, chronoMassG] = SPEEDS_AND_MASSES.map((field) => given(setup[field]));
  if (chronoFps) return { chronoFps, chronoMassG: chronoMassG ?? bbMassG ?? defaults.bbMassG };
  if (fps) return { chronoFps: fps, chronoMassG: bbMassG ?? chronoMassG ?? defaults.bbMassG };
  return { chronoFps: defaults.fpsRef, chronoMassG: chronoMassG ?? defaults.bbMassG };
}

/** The speed and BB that tell a replica's power class: of its reading and the shot of its setup, what has more energy. */
export function strongestOf(setup: ShotSetup): { fps: number; bbMassG: number } {
  const reading = readingOf(setup);
  const { fps = 0, bbMassG = setup.chronoMassG ?? 0 } = setup;
  const readingJ = energyJ(reading.chronoMassG, mpsFromFps(reading.chronoFps));
  // Rounded as it is, a speed that follows the reading could pass a limit that the reading keeps.
  if (!followsReading(setup) && energyJ(bbMassG, mpsFromFps(fps)) > readingJ) return { fps, bbMassG };
  return { fps: reading.chronoFps, bbMassG: reading.chronoMassG };
}

/** Two measurements of a replica differ by as much. Taken for a new speed, each would make the sight's zeros stale. */
const SAME_SPEED = 1.01;

/** Whether a measured speed is above all that is known of a replica. */
export function isStrongest(setup: ShotSetup, { fps, bbMassG }: { fps: number; bbMassG: number }): boolean {
  if (!setup.fps && !setup.chronoFps) return true;
  const known = strongestOf(setup);
  return fpsForMass(fps, bbMassG, known.bbMassG) > known.fps * SAME_SPEED;
}
