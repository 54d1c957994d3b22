import '#/sim/challenges/referee';
import { audio } from '#/sim/audio/bus';
import { enterRange } from '#/sim/engine/testing/range';

const MODULUS = 2 ** 31 - 1;

/** A visit to the range in which winds and layouts are always the same. Needs jsdom and Jest's fake timers. */
export async function enterSeededRange(): Promise<void> {
  let state = 1;
  jest.spyOn(Math, 'random').mockImplementation(() => {
    state = (state * 48271) % MODULUS;
    return state / MODULUS;
  });
  jest.spyOn(audio, 'startLoop').mockImplementation(() => {});
  await enterRange();
}
