/** Its grip, magazine and handguard lie where the M4's do, so the same clips hold either. */
import { Color } from 'three';
import { hard, type Mesh } from '../../kit/mesh';
import { PALETTE } from '../../kit/palette';
import { block, type Profile, slab, tube } from '../../kit/solid';

const { charcoal, signal, steel } = PALETTE;
const WOOD = new Color('#a85a34');
/**
 * Height of the barrel's axis. The barrel and the muzzle piece share it and overlap between 0.52
 * and 0.53, so no gap opens between them.
 */
const BORE = 0.045;

// biome-ignore format: one outline to a line
const PROFILES = {
  receiver: [[-0.075, 0.008], [0.165, 0.008], [0.165, 0.076], [-0.05, 0.076], [-0.075, 0.054]],
  grip: [[-0.028, 0.01], [0.018, 0.01], [-0.018, -0.11], [-0.062, -0.098]],
  stock: [[-0.07, 0.054], [-0.07, 0.012], [-0.27, -0.062], [-0.27, 0.04]],
  handguard: [[0.165, 0.006], [0.31, 0.018], [0.31, 0.058], [0.165, 0.058]],
  gasBlock: [[0.37, 0.04], [0.42, 0.04], [0.39, 0.086], [0.37, 0.086]],
  frontSight: [[0.48, 0.04], [0.515, 0.04], [0.51, 0.108], [0.498, 0.108]],
  magazineTop: [[0.07, 0.01], [0.135, 0.01], [0.147, -0.06], [0.08, -0.078]],
  magazineMiddle: [[0.08, -0.078], [0.147, -0.06], [0.178, -0.12], [0.116, -0.156]],
  magazineBottom: [[0.116, -0.156], [0.178, -0.12], [0.226, -0.168], [0.178, -0.218]],
} satisfies Record<string, Profile>;

/**
 * The magazine comes back apart from the body, so a caller can move it without the rifle. Profiles
 * give the distance along the barrel first and the height second.
 */
export function akParts(): { body: Mesh; magazine: Mesh } {
  // Pieces meet by their numbers alone. The handguard starts at 0.165, where the receiver ends,
  // and the block centred at 0.084 with a height of 0.016 rests on the receiver's top at 0.076.
  const body = [
    hard(slab(PROFILES.receiver, 0.044, 0.007), charcoal, { edge: 1.5 }),
    hard(slab(PROFILES.grip, 0.032), WOOD),
    hard(slab(PROFILES.stock, 0.042, 0.008), WOOD, { edge: 0.3 }),
    hard(slab(PROFILES.handguard, 0.05, 0.01), WOOD, { edge: 0.3 }),
    hard(tube(0.075, 0.19, 0.3, 0.019, 6), WOOD, { edge: 0.3 }),
    hard(tube(0.075, 0.16, 0.38, 0.01, 6), steel),
    hard(tube(BORE, 0.3, 0.53, 0.011, 6), charcoal),
    hard(tube(BORE, 0.52, 0.565, 0.016, 6), signal, { edge: 0.1 }),
    hard(slab(PROFILES.gasBlock, 0.018), charcoal),
    hard(slab(PROFILES.frontSight, 0.014), charcoal),
    hard(block([0, 0.084, 0.145], [0.022, 0.016, 0.06]), steel),
    hard(block([-0.03, 0.055, 0.09], [0.024, 0.012, 0.014]), steel),
  ];
  // Neighbours share an edge, such as (0.08, -0.078) to (0.147, -0.06), so a corner there must be
  // moved in both profiles or the curve splits.
  const curve = [PROFILES.magazineTop, PROFILES.magazineMiddle, PROFILES.magazineBottom];
  return { body: body.flat(), magazine: curve.flatMap((profile) => hard(slab(profile, 0.028), steel)) };
}
