/** What covers a player's face. */
import type { Color } from 'three';
import { blend, ellipsoid, grow, limb, pillow, within, without } from '../../kit/field';
import { smooth } from '../../kit/maths';
import type { Mesh } from '../../kit/mesh';
import { mix, PALETTE } from '../../kit/palette';
import { onTheHead } from './parts';

export const SKULL = ellipsoid([0, 1.595, 0.02], [0.093, 0.12, 0.103]);

/** The lens shades from `low` up to `high`. */
export function goggles(low: Color, high: Color): Mesh {
  const nose = ellipsoid([0, 1.565, 0.125], [0.026, 0.03, 0.06]);
  // The intersection of a shell round the head and a flat pad in front of it leaves a curved
  // frame.
  const rim = within(
    0.012,
    ellipsoid([0, 1.61, 0.025], [0.112, 0.3, 0.122]),
    pillow([0, 1.613, 0.13], [0.1, 0.036, 0.09], 0.025),
  );
  // The shell is up to 5 mm larger than the rim's and the pad is smaller, so the lens bulges out
  // with the rim showing round it.
  const lens = within(
    0.005,
    ellipsoid([0, 1.61, 0.025], [0.116, 0.3, 0.127]),
    pillow([0, 1.614, 0.16], [0.086, 0.024, 0.09], 0.02),
  );
  // The shade is `low` at a height of 1.595, halfway at 1.61 and `high` at 1.625.
  return [
    ...onTheHead(without(0.012, rim, nose), 130, PALETTE.charcoal),
    ...onTheHead(without(0.008, lens, grow(nose, 0.01)), 110, ({ y }) => mix(low, high, (y - 1.595) / 0.03)),
  ];
}

/**
 * Fields are negative inside. The upper edge lies at 1.558 on the cheeks and climbs to 1.578 over
 * the nose, and `-z` keeps the front half.
 */
export const HALF_MASK = within(
  0.008,
  blend(0.04, grow(SKULL, 0.006), limb([0, 1.555, 0.1], [0, 1.51, 0.085], 0.032, 0.04)),
  (x, y, z) => Math.max(y - 1.558 - 0.02 * smooth(0.05, 0, Math.abs(x)), -z),
);
