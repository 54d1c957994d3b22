import { conf } from '#/core/conf';
import type { ShotSetup } from './repository';

const { defaults } = conf.tools;

/** What a setup holds only above 0. */
export const SPEEDS_AND_MASSES = ['fps', 'bbMassG', 'chronoFps', 'chronoMassG'] as const;

const given = (value: number | undefined) => (value && value > 0 ? value : undefined);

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
