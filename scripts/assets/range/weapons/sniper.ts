/** A bolt-action rifle in a chassis, seen only in the first person. +Z is forward, the origin above the grip. */
import type { Color } from 'three';
import { type Point, vec } from '../kit/maths';
import { hard, type Mesh } from '../kit/mesh';
import { mix, PALETTE } from '../kit/palette';
import { block, Manifold, type Profile, row, slab, tube } from '../kit/solid';
import { coarsePart, finePart, glass, knob } from './parts';

const { chalk, charcoal, khaki, lens, olive, rock, sand, signal, steel, webbing } = PALETTE;

/**
 * Height of the barrel's axis, shared by barrel, bolt and `BOLT_AXIS`. The round parts of the bolt
 * are centred on it, so turning the bolt leaves them in place and swings only the lever and its
 * ball.
 */
const BORE = 0.062;
/**
 * Height of the scope's axis, 66 mm above the bore. The feet of the rings are set by their own
 * heights and do not follow it.
 */
const SCOPE = 0.128;
const SIDES = 12;
/**
 * The signal-coloured end of the barrel tapers to this z, so the tip and the muzzle point cannot
 * drift apart.
 */
export const SNIPER_MUZZLE = vec(0, BORE, 0.76);
/** A point of the axis about which the bolt turns. */
export const BOLT_AXIS: Point = [0, BORE, 0];

// biome-ignore format: one outline to a line
const PROFILES = {
  chassis: [[-0.07, 0.05], [-0.05, -0.004], [0.17, -0.004], [0.22, 0.02], [0.22, 0.05]],
  foreEnd: [[0.2, 0.02], [0.45, 0.024], [0.475, 0.045], [0.475, 0.07], [0.2, 0.07]],
  magazineWell: [[0.068, 0], [0.072, -0.024], [0.166, -0.018], [0.17, 0]],
  grip: [[-0.028, 0], [0.018, 0], [-0.018, -0.115], [-0.066, -0.105]],
  stockSpine: [[-0.06, 0.046], [-0.06, 0.012], [-0.31, 0], [-0.31, 0.046]],
  cheekRest: [[-0.16, 0.046], [-0.175, 0.078], [-0.28, 0.078], [-0.28, 0.046]],
  butt: [[-0.24, 0.01], [-0.29, -0.07], [-0.32, -0.07], [-0.32, 0.05]],
  magazine: [[0.078, 0], [0.16, 0], [0.164, -0.088], [0.082, -0.1]],
  magazineBase: [[0.078, -0.098], [0.168, -0.085], [0.169, -0.097], [0.079, -0.11]],
} satisfies Record<string, Profile>;

/** A round part from its [z, radius] stations. */
function turned(height: number, stations: Profile, colour: Color): Mesh {
  // Each pair of neighbouring stations becomes one tapered length, so three stations make two. As
  // the first is sliced off, index `i` is the station before the current one. The bolt's cap, for
  // example, widens from 0.011 to 0.017 and then runs straight. The stations must be in order
  // along z.
  const lengths = stations
    .slice(1)
    .map(([z, radius], i) => tube(height, stations[i][0], z, stations[i][1], SIDES, radius));
  return coarsePart(Manifold.union(lengths), colour, 0.3);
}

function turret(): Mesh {
  // Built along Z at height 0, then turned so that Z points up: `from` and `to` become heights
  // above the scope's axis. The turn must come before the shift, or it would swing the shift round
  // too. From 0.015 to 0.03 ends up at y = 0.143 to 0.158, with its foot 4.5 mm inside the
  // housing.
  const upright = (from: number, to: number, radius: number) =>
    tube(0, from, to, radius, 12).rotate([-90, 0, 0]).translate([0, SCOPE, 0.13]);
  // The side dials stack outwards: one ends at x = 0.028, where the next begins, and that ends at
  // 0.04, where the chalk mark sits half sunk in its face.
  return [
    coarsePart(upright(0.015, 0.03, 0.013), charcoal),
    hard(upright(0.03, 0.033, 0.0155), signal, { edge: 0 }),
    coarsePart(upright(0.033, 0.046, 0.0165), steel),
    knob([0.018, SCOPE, 0.13], 0.012, 0.01, charcoal),
    knob([0.028, SCOPE, 0.13], 0.0155, 0.012, steel),
    hard(block([0.04, SCOPE + 0.007, 0.13], [0.001, 0.011, 0.003]), chalk),
  ].flat();
}

/**
 * The foot reaches from 0.087, 1 mm inside the rail on the receiver, up to 0.113, well into the
 * ring. That rail spans z = 0.01 to 0.21, so a ring has to stay within it.
 */
function scopeRing(z: number): Mesh {
  return [
    coarsePart(tube(SCOPE, z - 0.01, z + 0.01, 0.0205, SIDES), steel),
    coarsePart(block([0, 0.1, z], [0.028, 0.026, 0.02], 0.003), steel),
    knob([0.014, 0.095, z], 0.006, 0.007, rock),
  ].flat();
}

function scope(): Mesh {
  // The cup reaches 10 mm behind the scope's body, and its cutter runs past both ends to open it.
  // The glass is half a millimetre wider than the opening of 0.02. The crosshair lies directly
  // behind the glass, on the eye's side, and its 40 mm arms just span the opening.
  const eyecup = tube(SCOPE, -0.03, -0.012, 0.0255, SIDES).subtract(tube(SCOPE, -0.04, 0, 0.02, SIDES));
  // biome-ignore format: the outline of one tube
  const body: Profile = [[-0.02, 0.023], [0.02, 0.023], [0.05, 0.016], [0.205, 0.016], [0.255, 0.029], [0.31, 0.029]];
  return [
    turned(SCOPE, body, charcoal),
    coarsePart(eyecup, steel),
    glass(tube(SCOPE, -0.023, -0.021, 0.0205, SIDES)),
    hard(
      block([0, SCOPE, -0.0235], [0.04, 0.0012, 0.001]).add(block([0, SCOPE, -0.0235], [0.0012, 0.04, 0.001])),
      charcoal,
    ),
    coarsePart(tube(SCOPE, 0.012, 0.026, 0.025, SIDES), steel),
    coarsePart(tube(SCOPE, 0.262, 0.292, 0.0305, SIDES), sand, 0.15),
    coarsePart(tube(SCOPE, 0.304, 0.316, 0.032, SIDES), steel),
    coarsePart(block([0, SCOPE, 0.13], [0.039, 0.039, 0.044], 0.007), charcoal),
    turret(),
    scopeRing(0.075),
    scopeRing(0.185),
  ].flat();
}

function barrel(): Mesh {
  // A band 24 mm long that stands 2.5 mm above the dark sleeve. The two at 0.61 and 0.64 leave 6
  // mm of the sleeve between them.
  const wrap = (z: number, colour: Color) => coarsePart(tube(BORE, z, z + 0.024, 0.0235, SIDES), colour, 0.15);
  // The sleeve begins at 0.575 to swallow the end of the thin barrel at 0.6, and its own end at
  // 0.735 is covered by the signal-coloured tip.
  return [
    finePart(tube(BORE, -0.03, 0.21, 0.02, 10), steel),
    finePart(block([0, 0.084, 0.11], [0.022, 0.008, 0.2], 0.002), charcoal),
    finePart(tube(BORE, 0.2, 0.6, 0.015, 10, 0.012), steel),
    turned(
      BORE,
      [
        [0.575, 0.013],
        [0.59, 0.021],
        [0.735, 0.021],
      ],
      charcoal,
    ),
    wrap(0.61, sand),
    wrap(0.64, khaki),
    turned(
      BORE,
      [
        [0.705, 0.023],
        [0.752, 0.023],
        [SNIPER_MUZZLE.z, 0.017],
      ],
      signal,
    ),
  ].flat();
}

function foldedBipod(): Mesh {
  // The tubes already lie at their height, so only x is shifted. The foot overlaps the leg by 5
  // mm.
  const leg = (x: number) => [
    ...coarsePart(tube(0.018, 0.44, 0.56, 0.006).translate([x, 0, 0]), steel),
    ...coarsePart(tube(0.018, 0.555, 0.578, 0.009).translate([x, 0, 0]), charcoal),
  ];
  return [...coarsePart(block([0, 0.018, 0.44], [0.066, 0.02, 0.026], 0.004), charcoal), ...leg(0.026), ...leg(-0.026)];
}

function stock(): Mesh {
  const paint = mix(webbing, sand, 0.7);
  // The cutters are wider than the 54 mm fore-end, so the vents go right through. The dark block
  // of 44 mm inside fills them again 5 mm below the surface. The last vent ends at 0.444, before
  // that block does at 0.45.
  const vents = row(5, (i) => block([0, 0.048, 0.245 + i * 0.046], [0.1, 0.012, 0.03]));
  return [
    finePart(slab(PROFILES.chassis, 0.05, 0.005), paint, 0.25),
    finePart(slab(PROFILES.foreEnd, 0.054, 0.008).subtract(vents), paint, 0.25),
    finePart(block([0, 0.047, 0.335], [0.044, 0.02, 0.23]), charcoal),
    finePart(slab(PROFILES.magazineWell, 0.044, 0.003), olive),
    finePart(slab(PROFILES.grip, 0.032, 0.005), charcoal),
    finePart(block([0, -0.036, 0.038], [0.014, 0.005, 0.075]), charcoal),
    finePart(block([0, -0.016, 0.04], [0.007, 0.026, 0.006]), charcoal),
    coarsePart(slab(PROFILES.stockSpine, 0.036, 0.005), paint, 0.25),
    coarsePart(slab(PROFILES.cheekRest, 0.042, 0.008), charcoal),
    coarsePart(slab(PROFILES.butt, 0.04, 0.005), olive),
    finePart(block([0.025, 0.025, 0.11], [0.004, 0.024, 0.1], 0.001), olive),
    finePart(block([0.026, 0.026, 0], [0.006, 0.007, 0.026], 0.002), signal, 0.2),
    [0.04, 0.19].flatMap((z) => knob([0.024, 0.03, z], 0.005, 0.003, charcoal)),
  ].flat();
}

function bolt(): Mesh {
  // The hull stretches a skin over two small blocks, which gives a tapering lever from the bolt
  // down to the right. The ball is placed by the outer block, so the two must be moved together.
  const lever = Manifold.hull([
    block([-0.012, BORE, -0.038], [0.008, 0.009, 0.01]),
    block([-0.056, 0.046, -0.042], [0.007, 0.007, 0.007]),
  ]);
  // At rest the long tube lies mostly within the thicker barrel part, which begins at -0.03. It
  // comes into sight when the bolt is drawn back.
  return [
    coarsePart(tube(BORE, -0.04, 0.1, 0.012, 10), mix(rock, chalk, 0.4), 0.3),
    turned(
      BORE,
      [
        [-0.072, 0.011],
        [-0.058, 0.017],
        [-0.031, 0.017],
      ],
      charcoal,
    ),
    hard(tube(BORE, -0.076, -0.07, 0.005), signal),
    coarsePart(lever, rock),
    coarsePart(Manifold.sphere(0.013, 10).translate([-0.06, 0.044, -0.042]), charcoal),
  ].flat();
}

function magazine(): Mesh {
  // Ribs 37 mm wide on a body of 34 mm, so 1.5 mm shows on both sides. They start at -0.028, below
  // the magazine well.
  const ribs = row(3, (i) => block([0, -0.056, 0.098 + i * 0.023], [0.037, 0.056, 0.008]));
  return [
    finePart(slab(PROFILES.magazine, 0.034, 0.003), steel),
    hard(ribs, charcoal),
    hard(block([0, 0.002, 0.119], [0.014, 0.01, 0.07], 0.004), lens),
    finePart(slab(PROFILES.magazineBase, 0.04, 0.003), sand, 0.2),
  ].flat();
}

/**
 * There is no coarse form, hence no parameter. Bolt and magazine are kept apart from the body so
 * that they can be moved on their own.
 */
export function sniperParts(): { body: Mesh; bolt: Mesh; magazine: Mesh } {
  return { body: [...stock(), ...barrel(), ...foldedBipod(), ...scope()], bolt: bolt(), magazine: magazine() };
}
