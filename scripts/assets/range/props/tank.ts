/** A stocky tank, as tall and full as the rectangles that stop shots from its side and its front. It faces +Z. */
import { Color } from 'three';
import { keyed, sampleClip } from '../kit/clip';
import type { Model } from '../kit/glb';
import { camouflage } from '../kit/markings';
import { type Point, radians, times } from '../kit/maths';
import { hard, type Mesh } from '../kit/mesh';
import { mix, PALETTE } from '../kit/palette';
import { rigid, skeleton, turn } from '../kit/rig';
import { block, CrossSection, Manifold, type Profile, type Solid, slab } from '../kit/solid';
import { GLASS, lamp } from './dressing';
import { anchored, footprint, shaded } from './finish';
import { PLACEMENTS } from './placements';
import { box, lathe, onBothSides, piping, placed, plate, repeated, rod, SIDES, toned } from './shapes';
import { chevron, lettering, PAINT_LIFT } from './signs';

const ARMOUR = new Color('#b3ab94');
const FITTING = mix(ARMOUR, PALETTE.olive, 0.6);
const TRACK_X = 1.36;
const TRACK_WIDTH = 0.7;
const DECK = 1.86;
const ROOF = 2.88;
const TURRET_SIDE = 1.48;
/**
 * The turret ring is centred on this same x and z, so it turns on the spot.
 */
const TURRET_PIVOT: Point = [0, DECK, -0.5];
const TRUNNION: Point = [0, 2.4, 1];
const AERIAL_FOOT: Point = [-0.95, ROOF, -1.75];
/**
 * Measured from the ground; the test of the tank's height expects this figure.
 */
const AERIAL_TIP = 5.55;

function armour(solid: Solid): Mesh {
  return camouflage(hard(solid, ARMOUR, { edge: 0, maxEdge: 1.05 }), 1.15, [
    PALETTE.webbing,
    toned(PALETTE.earth, 0.8),
  ]);
}

function wheel(z: number, y: number, radius: number): Mesh {
  // biome-ignore format: an outline
  const turned = lathe([
    [0, -0.3, PALETTE.charcoal], [radius, -0.3, PALETTE.charcoal], [radius, 0.3, PALETTE.charcoal], [radius * 0.8, 0.3, PALETTE.charcoal],
    [radius * 0.35, 0.22, ARMOUR], [0, 0.36, PALETTE.steel],
  ], 10);
  // The roll of -90° lays the wheel's axis along X with the hub, the top of the outline, facing
  // outwards on the left side.
  return placed(turned, [TRACK_X, y, z], 0, 0, -90);
}

/** The left track: a belt round the wheels, with cleats wherever the skirt leaves it in sight. */
function track(): Mesh {
  // The section is drawn with z as its first axis; the turn by -90° after the extrusion brings
  // that axis back to the tank's length.
  const round = (z: number, y: number) => CrossSection.circle(0.46, 12).translate(z, y);
  const loop = CrossSection.hull([round(-2.62, 0.92), round(-1.95, 0.5), round(1.95, 0.5), round(2.62, 0.92)]);
  // The belt is 0.09 thick, so its inside has a radius of 0.46 - 0.09 = 0.37, just that of the
  // road wheels.
  const belt = loop.subtract(loop.offset(-0.09, 'Miter')).extrude(TRACK_WIDTH, 0, 0, [1, 1], true).rotate([0, -90, 0]);
  const cleat = (z: number, y: number, pitch: number) =>
    placed(box([0, 0, 0], [TRACK_WIDTH + 0.05, 0.09, 0.16], PALETTE.steel), [TRACK_X, y, z], 0, pitch);
  // The first three cleats climb the straight run: 0.17 up for 0.27 along is a slope of 32°. The
  // other two follow the end circle, with angles counted from its lowest point, and are pitched by
  // the same angle to lie flat on the belt.
  const endCleats = (end: number) => [
    ...repeated(3, (i) => cleat(end * (2.16 + i * 0.27), 0.1 + i * 0.17, end * -32)),
    ...[62, 98].flatMap((angle) =>
      cleat(end * (2.62 + 0.46 * Math.sin(radians(angle))), 0.92 - 0.46 * Math.cos(radians(angle)), end * -angle),
    ),
  ];
  // The belt's underside is at 0.5 - 0.46 = 0.04, and the cleats, 0.09 high about 0.045, reach
  // down to the ground at 0. The outer road wheels, at 2.5 * 0.78 = 1.95, share their centres with
  // the belt's lower curves.
  return [
    ...hard(belt.translate(TRACK_X, 0, 0), PALETTE.charcoal, { edge: 0 }),
    ...repeated(11, (i) => cleat((i - 5) * 0.37, 0.045, 0)),
    ...SIDES.flatMap(endCleats),
    ...repeated(6, (i) => wheel((i - 2.5) * 0.78, 0.5, 0.37)),
    ...SIDES.flatMap((end) => wheel(end * 2.64, 0.93, 0.34)),
  ];
}

function hullArmour(): Mesh {
  // biome-ignore format: a side view
  const upper: Profile = [[-3.05, 1.2], [3.15, 1.2], [3.15, 1.38], [1.75, DECK], [-2.85, DECK], [-3.05, 1.65]];
  // biome-ignore format: a side view
  const tub: Profile = [[-2.2, 0.22], [2.2, 0.22], [3.05, 1.2], [-2.95, 1.2]];
  // The outer face is at 1.73 + 0.07 = 1.8, which gives the tank its width of 3.6 m. Panels 0.98
  // long at a spacing of 1.02 leave gaps of 4 cm.
  const skirt = (i: number) => block([1.73, 1.16, (i - 2) * 1.02], [0.14, 0.72, 0.98], 0.04);
  const skirts = Manifold.union(times(5, skirt));
  return [
    ...armour(slab(upper, 3.46, 0.1)),
    ...hard(slab(tub, 2.1), FITTING),
    ...armour(skirts.add(skirts.mirror([1, 0, 0]))),
  ];
}

function hullFittings(): Mesh {
  // The slope of the upper hull's front: from 1.38 up to 1.86 over a run of 1.4 is about 19°.
  // Change it together with that profile, or the plates laid on it will tilt out of the surface.
  const glacisPitch = 19;
  // biome-ignore format: an outline
  const exhaust = lathe([[0.16, 0, PALETTE.rust], [0.16, 0.2, PALETTE.leather], [0, 0.1, PALETTE.charcoal]], 8);
  const eachSide = [
    ...placed(lamp(0.15), [1.3, 1.62, 2.85]),
    ...box([0.65, 1, 2.95], [0.1, 0.24, 0.22], PALETTE.signal),
    ...placed(exhaust, [0.7, 1.42, -2.95], 0, -90),
    ...box([1.45, 1.5, -3.06], [0.22, 0.12, 0.06], PALETTE.rust),
    ...hard(block([1.3, DECK + 0.06, -2.7], [0.6, 0.28, 0.5], 0.05), PALETTE.olive),
    // biome-ignore format: a path
    ...piping([[1.75, 1.7, -2.4], [1.76, 1.6, -1.2], [1.76, 1.6, 0.2], [1.75, 1.7, 1.3]], 0.035, PALETTE.charcoal),
  ];
  // The side fittings are modelled at positive x and mirrored. The chevron's 41° follows the tub's
  // lower front, which leans 0.85 out over a rise of 0.98.
  return [
    ...onBothSides(eachSide),
    ...repeated(4, (i) => box([0, DECK + 0.02, -2.7 + i * 0.17], [1.7, 0.06, 0.09], PALETTE.charcoal)),
    ...placed(hard(block([0, 0, 0], [0.8, 0.14, 0.5], 0.04), FITTING), [0, 1.83, 1.95], 0, glacisPitch),
    ...placed(
      repeated(4, (i) => box([(i - 1.5) * 0.42, 0, 0], [0.36, 0.09, 0.34], PALETTE.steel)),
      [0, 1.52, 2.78],
      0,
      glacisPitch,
    ),
    ...placed(chevron(0.5, PALETTE.chalk), [0, 0.8, 2.73], 0, 41),
  ];
}

function turretShell(): Solid {
  // biome-ignore format: half of the plan, as [x, z]
  const plan = [[0.55, 1.55], [TURRET_SIDE, 0.55], [TURRET_SIDE, -1.5], [1.15, -2.15]];
  // The nose factor acts on z at the front corners alone, while spread narrows the sides and the
  // rear. At the roof the front corner moves from 1.55 back to 1.55 * 0.75 = 1.16, which gives a
  // sloping face.
  const course = (y: number, spread: number, nose: number) =>
    plan.flatMap(([x, z]) =>
      SIDES.map((side): [number, number, number] => [side * x * spread, y, z * (z > 0 ? nose : spread)]),
    );
  // The hull wraps the four courses in one convex body, so a corner moved inside the others would
  // leave no mark.
  return Manifold.hull([
    ...course(DECK + 0.02, 0.9, 0.92),
    ...course(2.16, 1, 1),
    ...course(2.72, 1, 0.92),
    ...course(ROOF, 0.9, 0.75),
  ]);
}

function hatch(at: Point, radius: number): Mesh {
  // biome-ignore format: an outline
  const turned = lathe([
    [radius, 0, FITTING], [radius, 0.07, PALETTE.charcoal], [radius * 1.08, 0.08, FITTING], [radius * 0.85, 0.14, FITTING], [0, 0.16, ARMOUR],
  ], 10);
  return placed(turned, at);
}

function turret(): Mesh {
  // biome-ignore format: an outline
  const pot = lathe([[0.07, 0, PALETTE.olive], [0.07, 0.4, PALETTE.olive], [0, 0.42, PALETTE.charcoal]], 5);
  const smokePot = (i: number) => placed(pot, [1 + i * 0.15, 2.3, 0.85 - i * 0.18], 35, 38);
  const eachSide = [
    ...repeated(3, smokePot),
    ...hard(block([TURRET_SIDE + 0.1, 2.42, -1.1], [0.3, 0.5, 0.8], 0.05), PALETTE.olive),
    ...box([TURRET_SIDE + 0.11, 2.42, -1.1], [0.31, 0.52, 0.08], PALETTE.leather),
  ];
  // The number is turned to either side instead of mirrored with the other fittings, which would
  // reverse its digits. The plate stands off the armour by one lift and the digits by two, so the
  // three surfaces stay apart.
  const number = [
    ...placed(lettering('02', 0.36, PALETTE.chalk), [0, 0, PAINT_LIFT]),
    ...plate([0, 0, 0], 0.8, 0.5, PALETTE.charcoal),
  ];
  // biome-ignore format: an outline
  const bedroll = lathe([[0, -1, PALETTE.teal], [0.21, -0.95, PALETTE.teal], [0.21, 0.95, PALETTE.teal], [0, 1, PALETTE.teal]], 8);
  // The shell starts 2 cm above the deck; the ring reaches from below the deck into the shell and
  // closes that gap.
  return [
    ...armour(turretShell()),
    ...rod([0, DECK - 0.05, -0.5], [0, DECK + 0.1, -0.5], 1.1, PALETTE.charcoal, 10),
    ...onBothSides(eachSide),
    ...SIDES.flatMap((side) => placed(number, [side * (TURRET_SIDE + PAINT_LIFT), 2.43, -0.1], side * 90)),
    ...hatch([0.6, ROOF - 0.02, -0.6], 0.46),
    ...hatch([-0.62, ROOF - 0.03, -0.8], 0.38),
    ...hard(block([-0.65, ROOF + 0.01, 0.35], [0.5, 0.26, 0.5], 0.04), FITTING),
    ...plate([-0.65, ROOF + 0.05, 0.6 + PAINT_LIFT], 0.34, 0.12, GLASS),
    ...hard(block([0, 2.36, -2.58], [2.1, 0.54, 1], 0.05), PALETTE.olive),
    ...placed(bedroll, [0, 2.8, -2.84], 0, 0, 90),
    ...hard(block([0, 2.79, -2.36], [1.5, 0.36, 0.48], 0.04), PALETTE.earth),
    ...SIDES.flatMap((side) => rod([side * 0.5, 2.8, -2.84], [side * 0.6, 2.8, -2.84], 0.225, PALETTE.leather, 8)),
  ];
}

function barrel(): Mesh {
  const dark = PALETTE.charcoal;
  // biome-ignore format: an outline
  const turned = lathe([
    [0.2, 0.4, FITTING], [0.15, 1, FITTING], [0.22, 1.06, ARMOUR], [0.22, 1.4, ARMOUR], [0.14, 1.46, ARMOUR], [0.13, 1.8, FITTING],
    [0.2, 1.82, dark], [0.2, 2.02, dark], [0.2, 2.14, PALETTE.signal], [0.11, 2.14, PALETTE.signal], [0, 1.9, toned(dark, 0.3)],
  ], 10);
  // The pitch of 90° points the outline forwards. Its open start, 0.4 from the trunnion, is buried
  // in the mantlet, and its last point lies back at 1.9, behind the muzzle at 2.14, which makes a
  // dark hollow.
  return placed(turned, TRUNNION, 0, 90);
}

function aerial(): Mesh {
  const length = AERIAL_TIP - ROOF;
  // biome-ignore format: an outline
  const whip = lathe([[0.07, 0, PALETTE.charcoal], [0.025, 0.3, PALETTE.charcoal], [0.014, length, PALETTE.charcoal]], 4);
  const pennant = box([0, length - 0.2, -0.19], [0.012, 0.2, 0.36], PALETTE.signal);
  return placed([...whip, ...pennant], AERIAL_FOOT);
}

function rig() {
  // The bones must sit in the same lowered space as the finished mesh, to which a placement adds
  // anchorY again; otherwise the parts would turn about points that are too high.
  const lowered = ([x, y, z]: Point): Point => [x, y - PLACEMENTS.tank.anchorY, z];
  return skeleton({
    hull: [null, [0, 0, 0]],
    turret: ['hull', lowered(TURRET_PIVOT)],
    gun: ['turret', lowered(TRUNNION)],
    aerial: ['turret', lowered(AERIAL_FOOT)],
  });
}

/** The turret searches left and right and comes back to rest, so that the clip serves once or in a loop. */
function search(bones: ReturnType<typeof rig>) {
  const seconds = 7;
  // An empty key holds the pose up to its time, so the turret dwells before it swings on. The hold
  // from 6.5 to 7 s outlasts the aerial's delay of 0.3 s, so the aerial is upright again at the
  // end and the clip closes.
  const aimAt = keyed({ traverse: [0], elevation: [0] }, [
    [0, {}],
    [1.4, { traverse: [22], elevation: [3] }],
    [2.1, { elevation: [11] }],
    [2.6, {}],
    [4.6, { traverse: [-22], elevation: [5] }],
    [5.2, { elevation: [-3] }],
    [6.5, { traverse: [0], elevation: [0] }],
    [seconds, {}],
  ]);
  return sampleClip('Animation', seconds, bones, (time) => {
    const { traverse, elevation } = aimAt(time);
    // The aerial leans by how far the turret has turned in the last 0.3 s: a turn of 5° gives a
    // lean of 4° the other way, and a turret at rest gives none.
    const lag = traverse[0] - aimAt(time - 0.3).traverse[0];
    bones.turret.quaternion.copy(turn(0, traverse[0]));
    // A positive pitch tips +Z downwards, so the elevation is negated to raise the barrel.
    bones.gun.quaternion.copy(turn(-elevation[0]));
    bones.aerial.quaternion.copy(turn(0, 0, -lag * 0.8));
  });
}

export function tank(): Model {
  const mantlet = hard(block([0, 2.4, 1.32], [0.86, 0.62, 0.7], 0.1), FITTING);
  // Each part follows a single bone. The gun and the aerial hang from the turret's bone, so they
  // take part in its turn without keys for it.
  const body = [
    ...rigid([...hullArmour(), ...hullFittings(), ...onBothSides(track())], 'hull'),
    ...rigid(turret(), 'turret'),
    ...rigid([...mantlet, ...barrel()], 'gun'),
    ...rigid(aerial(), 'aerial'),
  ];
  const bones = rig();
  // The shadow belongs to the hull, so it stays still while the turret searches.
  const shadow = rigid(footprint([0, 0], 3.3, 5.4, 1, 0.7), 'hull');
  return { ...anchored(PLACEMENTS.tank, shaded(body, 0.6), shadow), bones, clips: [search(bones)] };
}
