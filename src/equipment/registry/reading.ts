import { conf } from '#/core/conf';
import type { ShotSetup } from './repository';

const { defaults } = conf.tools;

/** What a setup holds only above 0. */
export const SPEEDS_AND_MASSES = ['fps', 'bbMassG', 'chronoFps', 'chronoMassG'] as const;

const given = (value: number | undefined) => (value && value > 0 ? value : undefined);

/**
 * The speed and BB that tell a replica's power: its chronograph reading, else the shot of its setup, else the defaults. A
 * speed never takes the mass of the other pair.
 */
export function readingOf(setup: ShotSetup = {}): { chronoFps: number; chronoMassG: number } {
  const withSpeed = [
    { fps: given(setup.chronoFps), massG: given(setup.chronoMassG) },
    { fps: given(setup.fps), massG: given(setup.bbMassG) },
  ].filter(({ fps }) => fps);
  const best = withSpeed.find(({ massG }) => massG) ?? withSpeed[0];
  return { chronoFps: best?.fps ?? defaults.fpsRef, chronoMassG: best?.massG ?? defaults.bbMassG };
}
