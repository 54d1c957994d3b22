/*
 * Keeps animation steps by name and works out what they make of a node's values at a given time.
 * It has no clock: the caller passes the starting values and the elapsed time, and gets back only
 * the properties that the steps name.
 */
import { MathUtils } from 'three';
import type { AnimatedProperty, AnimationStep } from '#/platform/ar/contract';
import type { Values } from './placed';

const EASINGS = {
  linear: (t: number) => t,
  easeIn: (t: number) => t * t,
  easeOut: (t: number) => t * (2 - t),
  easeInOut: (t: number) => MathUtils.smoothstep(t, 0, 1),
};

const registered = new Map<string, readonly AnimationStep[]>();

export function registerAnimations(animations: Record<string, readonly AnimationStep[]>): void {
  for (const [name, steps] of Object.entries(animations)) registered.set(name, steps);
}

export function animationNamed(name: string): readonly AnimationStep[] {
  const steps = registered.get(name);
  if (!steps) throw new Error(`No animation is registered as "${name}"`);
  return steps;
}

export const durationOf = (steps: readonly AnimationStep[]) => steps.reduce((sum, step) => sum + step.durationMs, 0);

/** What the steps have made of `start` after `elapsedMs`. */
export function valuesAt(steps: readonly AnimationStep[], start: Values, elapsedMs: number): Partial<Values> {
  const values: Partial<Values> = {};
  let left = elapsedMs;
  for (const { to, durationMs, easing = 'linear' } of steps) {
    const share = left >= durationMs ? 1 : EASINGS[easing](Math.max(0, left) / durationMs);
    for (const [name, end] of Object.entries(to) as [AnimatedProperty, number][]) {
      // Each step sets out from where the one before left the property. Two linear steps of 100
      // ms, to 10 and then to 20, give 10 and then 15 at 150 ms.
      values[name] = MathUtils.lerp(values[name] ?? start[name], end, share);
    }
    left -= durationMs;
  }
  return values;
}
