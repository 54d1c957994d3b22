import { fpsForMass } from '#/ballistics/physics';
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

/**
 * `next` has another chronograph reading than `setup`. A speed that came from the reading before goes with the new one;
 * one that was typed stays.
 */
export function withItsSpeed(setup: ShotSetup, next: ShotSetup): ShotSetup {
  const { fps = 0, bbMassG = 0, fpsFrom } = setup;
  const speedBy = ({ chronoFps = 0, chronoMassG = 0 }: ShotSetup) => fpsForMass(chronoFps, chronoMassG, bbMassG);
  const [before, now] = [speedBy(setup), speedBy(next)];
  if (before === now || !(now > 0) || !(Math.abs(fps - before) <= 0.5)) return next;
  const { chronoFps = 0, chronoMassG = 0 } = next;
  const from = fpsFrom && { fps: chronoFps, massG: chronoMassG, at: new Date().toISOString() };
  return { ...next, fps: Math.round(now), fpsFrom: from };
}

/**
 * The speed and BB that tell a replica's power: its chronograph reading, else the shot of its setup, else the defaults. A
 * speed takes the mass of the other pair only where neither is whole.
 */
export function readingOf(setup: ShotSetup = {}): { chronoFps: number; chronoMassG: number } {
  const withSpeed = [
    { fps: given(setup.chronoFps), massG: given(setup.chronoMassG) },
    { fps: given(setup.fps), massG: given(setup.bbMassG) },
  ].filter(({ fps }) => fps);
  const best = withSpeed.find(({ massG }) => massG) ?? withSpeed[0];
  const massG = best?.massG ?? given(setup.chronoMassG) ?? (best && given(setup.bbMassG));
  return { chronoFps: best?.fps ?? defaults.fpsRef, chronoMassG: massG ?? defaults.bbMassG };
}
