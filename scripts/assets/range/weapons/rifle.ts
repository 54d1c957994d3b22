/** One rifle serves the figures (coarse) and the first-person view (fine). +Z is forward, the origin above the grip. */
import { vec } from '../kit/maths';
import { hard, type Mesh } from '../kit/mesh';
import { mix, PALETTE } from '../kit/palette';
import { block, type Profile, row, type Solid, slab, tube } from '../kit/solid';
import { coarsePart, finePart, glass, knob } from './parts';

const { charcoal, khaki, lens, rock, sand, signal, steel } = PALETTE;

/**
 * Height of the barrel's axis. Barrel, handguard, stock tube and muzzle are all set on it.
 */
const BORE = 0.05;
/**
 * Height of the red dot's axis, 68 mm above the bore. Tube, collars, glass and side knob follow
 * it, but the mount under it and the block on top have heights of their own and must be moved by
 * hand.
 */
const SIGHT = 0.118;
/**
 * The signal-coloured tip ends here, and the view uses the same point as its muzzle.
 */
export const MUZZLE = vec(0, BORE, 0.55);

// biome-ignore format: one outline to a line
const PROFILES = {
  upperReceiver: [[-0.06, 0.03], [0.165, 0.03], [0.165, 0.078], [-0.04, 0.078], [-0.06, 0.066]],
  lowerReceiver: [[-0.055, 0.032], [-0.04, -0.004], [0.145, -0.004], [0.15, 0.032]],
  magazineWell: [[0.065, 0], [0.068, -0.04], [0.148, -0.03], [0.148, 0]],
  grip: [[-0.028, 0], [0.018, 0], [-0.022, -0.115], [-0.068, -0.1]],
  stock: [[-0.13, 0.074], [-0.13, 0.03], [-0.255, -0.05], [-0.275, -0.05], [-0.275, 0.074]],
  frontSight: [[0.375, 0.085], [0.405, 0.085], [0.402, 0.11], [0.394, 0.11]],
  magazineTop: [[0.074, -0.02], [0.14, -0.02], [0.148, -0.1], [0.082, -0.112]],
  magazineBottom: [[0.082, -0.11], [0.148, -0.098], [0.172, -0.165], [0.108, -0.188]],
  magazineBase: [[0.104, -0.183], [0.173, -0.158], [0.178, -0.17], [0.108, -0.196]],
} satisfies Record<string, Profile>;

/**
 * The guard is a solid round bar. Coarse, it stays whole.
 */
function handguard(fine: boolean): Solid {
  const guard = tube(BORE, 0.165, 0.41, 0.029);
  // Five slots go through both sides, centred from z = 0.195 to 0.375, each 30 mm long with 15 mm
  // between them. The cutter is 100 mm wide against a guard of 58 mm. What shows in the slots is
  // the dark tube of radius 0.02 in `fittings`, which stops short of both ends of the guard.
  return fine ? guard.subtract(row(5, (i) => block([0, BORE, 0.195 + i * 0.045], [0.1, 0.011, 0.03]))) : guard;
}

function redDot(fine: boolean): Solid {
  if (!fine) return tube(SIGHT, 0.06, 0.115, 0.019, 6);
  // The hole is cut last so that it goes through the two collars as well; cut before they were
  // added, they would close the ends. It runs from 0.03 to 0.14, past the collars at 0.055 and
  // 0.12. The glass has a radius of 0.0165 against the hole's 0.016, so its rim is sunk in the
  // wall.
  return tube(SIGHT, 0.06, 0.115, 0.019, 12)
    .add(tube(SIGHT, 0.055, 0.066, 0.0215, 12))
    .add(tube(SIGHT, 0.108, 0.12, 0.0215, 12))
    .subtract(tube(SIGHT, 0.03, 0.14, 0.016, 12));
}

/** What shows only at arm's length. */
function fittings(): Mesh {
  // The last tooth is centred at -0.028 + 28 × 0.014 = 0.364 and ends at 0.368, short of the front
  // sight at 0.375. The teeth start at 0.084, 1 mm inside the rail below them.
  const railTeeth = row(29, (i) => block([0, 0.087, -0.028 + i * 0.014], [0.024, 0.006, 0.008]));
  return [
    hard(railTeeth, mix(steel, rock, 0.25)),
    finePart(tube(BORE, 0.166, 0.405, 0.02), charcoal),
    finePart(tube(BORE, 0.152, 0.17, 0.032, 12), charcoal),
    finePart(block([0, -0.016, 0.04], [0.007, 0.026, 0.006], 0.001), charcoal),
    finePart(block([0.02, 0.028, 0.06], [0.007, 0.028, 0.014], 0.002), charcoal),
    finePart(block([0.021, 0.014, -0.008], [0.006, 0.007, 0.028], 0.002), signal, 0.2),
    finePart(block([0.0205, 0.05, 0.1], [0.003, 0.014, 0.085]), charcoal),
    finePart(block([0, -0.036, 0.035], [0.014, 0.005, 0.075]), charcoal),
    finePart(block([-0.0205, 0.053, 0.087], [0.003, 0.016, 0.094]), charcoal),
    finePart(block([-0.027, 0.039, 0.095], [0.014, 0.003, 0.075]), khaki, 0),
    glass(tube(SIGHT, 0.058, 0.06, 0.0165, 12)),
    hard(block([0, 0.14, 0.088], [0.014, 0.009, 0.014], 0.002), steel),
    knob([0.016, SIGHT, 0.088], 0.008, 0.01, steel),
    knob([0.014, 0.093, 0.085], 0.007, 0.009, steel),
    knob([0.016, 0.018, 0.135], 0.004, 0.005, charcoal),
    knob([0.016, 0.018, -0.036], 0.004, 0.005, charcoal),
  ].flat();
}

/**
 * These belong to the magazine and not to the body, so they travel with it in a reload. The piece
 * in the `lens` colour sits at its top edge, inside the well until the magazine is drawn out.
 */
function magazineFittings(): Mesh {
  // 31 mm wide on a magazine of 28 mm, the ribs stand out 1.5 mm on both sides. They step forward
  // 1.5 mm for 16 mm of drop, along the magazine's lean.
  const ribs = row(4, (i) => block([0, -0.058 - i * 0.016, 0.1115 + i * 0.0015], [0.031, 0.005, 0.05]));
  return [
    hard(ribs, khaki),
    hard(block([0, -0.018, 0.107], [0.012, 0.008, 0.054], 0.003), lens),
    finePart(slab(PROFILES.magazineBase, 0.034, 0.003), charcoal),
  ].flat();
}

/** What moves at every shot in the first-person view. */
export function chargingHandle(): Mesh {
  // Modelled where the parts lie at rest on the receiver. The long plate on the right lies 0.7 mm
  // outside the dark one in `fittings`; when it goes back 62 mm, from 0.08–0.13 to 0.018–0.068,
  // the dark plate shows ahead of it.
  return [
    finePart(block([0, 0.073, -0.056], [0.06, 0.009, 0.016], 0.002), charcoal),
    finePart(block([0, 0.071, 0], [0.012, 0.007, 0.1]), charcoal),
    finePart(block([0.0225, 0.05, 0.128], [0.003, 0.011, 0.022], 0.001), rock),
    finePart(block([-0.0212, 0.053, 0.105], [0.003, 0.011, 0.05]), rock),
    knob([0.023, 0.05, 0.132], 0.005, 0.012, rock),
  ].flat();
}

/**
 * Holds no moving bolt: the view adds `chargingHandle` by itself. Both meshes are on the rifle's
 * axes, so they fit together without being placed.
 */
export function rifleParts(fine: boolean): { body: Mesh; magazine: Mesh } {
  const part = fine ? finePart : coarsePart;
  // The bevels below are multiples of this one, so zero makes them all sharp on the coarse rifle.
  const bevel = fine ? 0.003 : 0;
  const sides = fine ? 12 : 6;
  // On a figure, sand would vanish against the uniform.
  const furniture = fine ? sand : charcoal;
  // Parts run into one another to leave no gaps: the barrel ends at 0.5 and its tip begins at
  // 0.495, and the stock tube reaches into both receiver and stock.
  const body = [
    part(slab(PROFILES.upperReceiver, 0.042, bevel * 2.5), steel),
    part(slab(PROFILES.lowerReceiver, 0.036, bevel), steel),
    part(slab(PROFILES.magazineWell, 0.04, bevel), steel),
    part(slab(PROFILES.grip, 0.032, bevel), charcoal),
    part(tube(BORE, -0.2, -0.05, 0.017, sides), charcoal),
    part(slab(PROFILES.stock, 0.042, bevel * 2), furniture, 0.2),
    part(handguard(fine), furniture, 0.15),
    part(tube(BORE, 0.16, 0.5, 0.011, sides), charcoal),
    part(tube(BORE, 0.495, MUZZLE.z, 0.016, sides), signal, 0.1),
    part(block([0, 0.081, 0.185], [0.02, 0.008, 0.44]), charcoal),
    part(block([0, 0.093, 0.085], [0.032, 0.02, 0.055], bevel), charcoal),
    part(redDot(fine), charcoal, 0.5),
    part(slab(PROFILES.frontSight, 0.012, bevel / 2), charcoal),
    fine ? fittings() : [],
  ];
  // Two straight pieces make the bend. The upper one ends at -0.1 in front and -0.112 behind, and
  // the lower one begins 2 mm higher, so the joint is closed.
  const magazine = [
    part(slab(PROFILES.magazineTop, 0.028, bevel), furniture, 0.2),
    part(slab(PROFILES.magazineBottom, 0.028, bevel), furniture, 0.2),
    fine ? magazineFittings() : [],
  ];
  return { body: body.flat(), magazine: magazine.flat() };
}
