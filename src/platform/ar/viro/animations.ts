import { ViroAnimations } from '@reactvision/react-viro';
import type { AnimationStep } from '#/platform/ar/contract';

const EASINGS = { linear: 'Linear', easeIn: 'EaseIn', easeOut: 'EaseOut', easeInOut: 'EaseInEaseOut' };

const stepOf = ({ to, durationMs, easing = 'linear' }: AnimationStep) => ({
  properties: to,
  duration: durationMs,
  easing: EASINGS[easing],
});

export function registerAnimations(animations: Record<string, readonly AnimationStep[]>): void {
  // What stands in the outer list runs side by side, and in an inner one in turn. Viro's types know only the outer.
  const chains = Object.entries(animations).map(([name, steps]) => [name, [steps.map(stepOf)]]);
  ViroAnimations.registerAnimations(Object.fromEntries(chains));
}
