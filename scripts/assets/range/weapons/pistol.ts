/** One pistol serves the figures (coarse) and the first-person view (fine). +Z is forward, the origin above the grip. */
import { vec } from '../kit/maths';
import { hard, type Mesh } from '../kit/mesh';
import { PALETTE } from '../kit/palette';
import { block, type Profile, row, type Solid, slab, tube } from '../kit/solid';
import { coarsePart, finePart, glass, knob } from './parts';

const { chalk, charcoal, khaki, lens, sand, signal, steel } = PALETTE;

/**
 * Height of the barrel's axis above the origin. The tubes in `pistolParts` and the muzzle point
 * share it, so they stay in line.
 */
const BORE = 0.032;
/**
 * The signal-coloured tip in `pistolParts` ends at this z, and `pistolView` hands on the same
 * point as the muzzle, so moving it moves both.
 */
export const PISTOL_MUZZLE = vec(0, BORE, 0.172);

// biome-ignore format: one outline to a line
const PROFILES = {
  slide: [[-0.052, 0.016], [0.14, 0.016], [0.147, 0.026], [0.147, 0.05], [-0.047, 0.05]],
  frame: [[-0.05, 0.017], [-0.04, -0.004], [0.13, -0.004], [0.137, 0.017]],
  beavertail: [[-0.03, 0.016], [-0.066, 0.012], [-0.066, 0.006], [-0.03, -0.014]],
  grip: [[-0.034, 0], [0.022, 0], [-0.006, -0.112], [-0.066, -0.112]],
  gripPanel: [[-0.033, -0.022], [0.009, -0.022], [-0.011, -0.102], [-0.056, -0.102]],
  guard: [[0.01, 0], [0.078, 0], [0.076, -0.032], [0.068, -0.04], [0.005, -0.04]],
  guardOpening: [[0.018, -0.004], [0.071, -0.004], [0.07, -0.029], [0.065, -0.034], [0.014, -0.034]],
  trigger: [[0.03, 0], [0.04, 0], [0.043, -0.028], [0.038, -0.028]],
  hammer: [[-0.048, 0.016], [-0.048, 0.034], [-0.061, 0.04], [-0.065, 0.033], [-0.056, 0.016]],
  sightHood: [[-0.014, 0.05], [0.014, 0.05], [0.01, 0.081], [-0.002, 0.081]],
  magazine: [[-0.028, -0.004], [0.013, -0.004], [-0.013, -0.114], [-0.058, -0.114]],
  magazineBase: [[-0.064, -0.112], [-0.003, -0.112], [-0.002, -0.124], [-0.063, -0.124]],
} satisfies Record<string, Profile>;

/**
 * Cuts for both sides of the slide, 4 mm long at a pitch of 9 mm, so 5 mm of steel stays between
 * them. From -0.038 with a count of 5, the centres run to -0.002.
 */
function serrations(fromZ: number, count: number): Solid {
  // The slide is 32 mm wide, so its side lies at 0.016. A groove reaches from 0.014 to 0.019: 2 mm
  // deep, and well clear outside so that no skin is left.
  const groove = (side: number, i: number) => block([side * 0.0165, 0.031, fromZ + i * 0.009], [0.005, 0.024, 0.004]);
  return row(count, (i) => groove(1, i).add(groove(-1, i)));
}

function fineSlide(): Mesh {
  // Reaches x = -0.017, past the slide's right side at -0.016, and y = 0.044, so the opening is 6
  // mm deep from the top and breaks out to the right. The khaki block in `fittings` rises to
  // 0.0485 and shows in it. That block belongs to the body and stays when the slide moves.
  const ejectionPort = block([-0.004, 0.05, 0.05], [0.026, 0.012, 0.036]);
  const body = slab(PROFILES.slide, 0.032, 0.005).subtract(serrations(-0.038, 5)).subtract(serrations(0.098, 4));
  // The notch is cut from 0.053 upwards out of a sight that ends at 0.059. Its cutter is longer
  // than the sight, so it goes right through.
  const rearSight = block([0, 0.054, -0.041], [0.024, 0.01, 0.008]).subtract(
    block([0, 0.058, -0.041], [0.007, 0.01, 0.02]),
  );
  // The window runs from y = 0.058 to 0.076 and leaves a roof of 5 mm. The glass below is half a
  // millimetre larger on all four sides, so its edges are buried in the frame and no gap shows.
  const hood = slab(PROFILES.sightHood, 0.03, 0.003).subtract(block([0, 0.067, 0], [0.021, 0.018, 0.06]));
  return [
    finePart(body.subtract(ejectionPort), steel),
    finePart(block([0, 0.032, -0.0495], [0.014, 0.022, 0.004], 0.001), charcoal),
    finePart(rearSight, charcoal),
    [1, -1].flatMap((side) => hard(block([side * 0.0078, 0.055, -0.045], [0.0035, 0.0035, 0.001]), chalk)),
    finePart(block([0, 0.054, 0.136], [0.005, 0.01, 0.011], 0.001), charcoal),
    hard(block([0, 0.056, 0.1305], [0.0035, 0.0035, 0.001]), signal),
    finePart(block([0, 0.053, -0.008], [0.027, 0.008, 0.046], 0.002), charcoal),
    finePart(hood, charcoal),
    glass(block([0, 0.067, 0.004], [0.022, 0.019, 0.002])),
    knob([0.013, 0.055, -0.018], 0.003, 0.002, steel),
  ].flat();
}

/** What shows only at arm's length. */
function fittings(): Mesh {
  // The teeth reach up to -0.003, 1 mm into the frame, whose underside is at -0.004. Without that
  // overlap they would only touch it.
  const railTeeth = row(4, (i) => block([0, -0.006, 0.088 + i * 0.012], [0.026, 0.006, 0.007], 0.001));
  return [
    hard(railTeeth, sand, { edge: 0.2 }),
    finePart(slab(PROFILES.beavertail, 0.026, 0.003), sand, 0.2),
    finePart(slab(PROFILES.gripPanel, 0.035, 0.002), khaki, 0.2),
    finePart(slab(PROFILES.trigger, 0.008, 0.001), charcoal),
    finePart(slab(PROFILES.hammer, 0.008, 0.001), charcoal),
    finePart(block([0, 0.043, 0.05], [0.018, 0.011, 0.035], 0.002), khaki),
    finePart(tube(0.016, 0.13, 0.143, 0.005), charcoal),
    finePart(block([0.016, 0.011, 0.02], [0.005, 0.006, 0.026], 0.001), charcoal),
    finePart(block([0.016, 0.01, -0.032], [0.005, 0.006, 0.016], 0.001), signal, 0.2),
    knob([0.014, 0.007, 0.062], 0.004, 0.003, charcoal),
  ].flat();
}

/**
 * On the coarse pistol the grip hides the magazine down to -0.112, so the base is all that needs
 * to be built.
 */
function magazine(fine: boolean): Mesh {
  const base = coarsePart(slab(PROFILES.magazineBase, 0.033, fine ? 0.003 : 0), charcoal);
  if (!fine) return base;
  // These are thin bars set through the magazine, not cuts: 22.8 mm wide against 22 mm, they stand
  // 0.4 mm proud on both sides. They move back 4.4 mm for 17 mm of drop, to follow the lean of the
  // magazine.
  const witnessHoles = row(5, (i) => block([0, -0.026 - i * 0.017, -0.013 - i * 0.0044], [0.0228, 0.006, 0.006]));
  return [...base, ...finePart(slab(PROFILES.magazine, 0.022, 0.002), steel), ...hard(witnessHoles, lens)];
}

/**
 * The three meshes share the pistol's axes and are returned apart, so that the view can move slide
 * and magazine while the body stays. With `fine` false, bevels drop to zero, tubes have six sides
 * and the small fittings are left out.
 */
export function pistolParts(fine: boolean): { body: Mesh; slide: Mesh; magazine: Mesh } {
  const part = fine ? finePart : coarsePart;
  const bevel = fine ? 0.003 : 0;
  const sides = fine ? 12 : 6;
  // On a figure, sand would vanish against the uniform.
  const polymer = fine ? sand : charcoal;
  // Neighbouring parts overlap, as the barrel and its tip do from 0.152 to 0.156. The guard's
  // opening is cut with a 20 mm slab through a 12 mm one, so it is open on both sides. An empty
  // list vanishes in `flat`.
  const body = [
    part(slab(PROFILES.frame, 0.03, bevel), polymer, 0.2),
    part(slab(PROFILES.grip, 0.032, bevel * 2), polymer, 0.2),
    part(slab(PROFILES.guard, 0.012).subtract(slab(PROFILES.guardOpening, 0.02)), polymer, 0.2),
    part(tube(BORE, 0.06, 0.156, 0.008, sides), charcoal),
    part(tube(BORE, 0.152, PISTOL_MUZZLE.z, 0.013, sides), signal, 0.1),
    fine ? fittings() : [],
  ];
  const slide = fine ? fineSlide() : coarsePart(slab(PROFILES.slide, 0.032), steel);
  return { body: body.flat(), slide, magazine: magazine(fine) };
}
