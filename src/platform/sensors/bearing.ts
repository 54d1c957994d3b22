import type { Angles } from './contract';

/** The cosine of the tilt up to which the phone lies flat. */
const FLAT = 0.8;

/** Where the phone points, in degrees: with the top of its picture while it lies flat, and with its back while held up. */
export function bearingOf({ alpha, beta, gamma, screen }: Angles): number {
  const isFlat = Math.cos(beta) * Math.cos(gamma) > FLAT;
  const [sideways, ahead] = isFlat
    ? [Math.sin(screen), Math.cos(screen)]
    : [-Math.sin(gamma), Math.sin(beta) * Math.cos(gamma)];
  const east = sideways * Math.cos(alpha) - ahead * Math.sin(alpha);
  const north = sideways * Math.sin(alpha) + ahead * Math.cos(alpha);
  return within360((Math.atan2(east, north) * 180) / Math.PI);
}

export const within360 = (deg: number) => ((deg % 360) + 360) % 360;
