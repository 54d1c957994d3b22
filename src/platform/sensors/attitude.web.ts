import type { Attitude } from './contract';

const RADIANS = Math.PI / 180;

export const attitude: Attitude = {
  watch(listener) {
    const report = ({ alpha, beta, gamma }: DeviceOrientationEvent) => {
      // Desktop browsers send the event once, empty.
      if (alpha === null || beta === null || gamma === null) return;
      const turned = window.screen.orientation?.angle ?? 0;
      listener({ alpha: alpha * RADIANS, beta: beta * RADIANS, gamma: gamma * RADIANS, screen: turned * RADIANS });
    };
    addEventListener('deviceorientation', report);
    return () => removeEventListener('deviceorientation', report);
  },
};
