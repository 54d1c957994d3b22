/*
 * Turns each generator of a sound into the bytes of a WAV file. A seeded source of random numbers
 * feeds the generator, `mastered` cuts and levels what comes out, and the samples are written at
 * RATE.
 */
import { samplesToWav } from '#/equipment/replica/wav';
import { type Random, random } from '../kit/random';
import type { Recipe } from '../kit/recipe';
import { pistolReload, rifleReload, shot } from './guns';
import { balloonPop, onBody, onGroin, onHelmet, onSteel, onWall, onZombie } from './impacts';
import { laughter } from './laughter';
import { mastered } from './master';
import { RATE, type Signal } from './signal';
import { zombieVoice } from './zombie';

const SEED = 7;

/**
 * Each build makes its own source from SEED, so the draws of one sound cannot shift those of
 * another.
 */
const sound = (name: string, seconds: number, make: (next: Random) => Signal): Recipe => ({
  file: `shooting-sim/audio/${name}.wav`,
  build: async () => ({ bytes: samplesToWav([...mastered(make(random(SEED)), seconds)], RATE) }),
});

/**
 * The order counts: the review sheets take the last four as the long sounds.
 */
export const recipes = [
  sound('shot', 0.5, shot),
  sound('sheet', 0.85, onSteel),
  sound('wall', 0.4, onWall),
  sound('balloon', 0.55, balloonPop),
  sound('soldier_impact', 0.45, onBody),
  sound('soldier_headshoot', 0.6, onHelmet),
  sound('soldier_groin_impact', 0.85, onGroin),
  sound('zombie_impact', 0.55, onZombie),
  sound('recharge', 2, pistolReload),
  sound('recharge_m4', 2, rifleReload),
  sound('soldier_laughter', 3.5, laughter),
  sound('zombie', 6, zombieVoice),
];
