/** The weekend player, who travels light: a bright hoodie, a cap worn backwards and a full mask. 1.75 m. */
import { Color } from 'three';
import { blend, ellipsoid, type Field, grow, layer, limb, mirrored, slice, within, without } from '../../kit/field';
import { stencil } from '../../kit/markings';
import { flipped, hard, type Mesh } from '../../kit/mesh';
import { mix, PALETTE } from '../../kit/palette';
import { rigid } from '../../kit/rig';
import { tube } from '../../kit/solid';
import { ELBOW, skinArms, skinLegs, skinTrunk, WRIST } from '../skeleton';
import { goggles, HALF_MASK, SKULL } from './face';
import {
  armbands,
  belt,
  boots,
  hands,
  kneePads,
  onTheHead,
  onTheLowerBody,
  onTheUpperBody,
  plate,
  SHIRT,
  TORSO,
  trousers,
} from './parts';

const { bark, chalk, charcoal, lens, signal, skin, steel } = PALETTE;
const HOODIE = new Color('#2f9bc4');
const TRIM = new Color('#24507a');
const TROUSERS = new Color('#b4bccf');

function hoodie(): Mesh {
  // Negative, and so painted, above a V that is lowest in the middle. From `point` 1.195 the line
  // has climbed to 1.237 at 0.1 to either side.
  const yoke =
    (point: number): Field =>
    (x, y) =>
      point + Math.abs(x) * 0.42 - y;
  // The limit at 0.3 keeps the cuff colour on the arms and off the trunk.
  const cuffs = mirrored((x, y, z) => Math.max(slice(ELBOW, WRIST, 0.16, 0.4)(x, y, z), 0.3 - x));
  const cloth = onTheUpperBody(grow(SHIRT, 0.004), 1500, HOODIE);
  // Later stencils paint over earlier ones. White covers everything above the lower V and blue
  // then covers everything above the upper one, which leaves a white stripe 6 cm high.
  const striped = stencil(stencil(stencil(cloth, yoke(1.195), chalk), yoke(1.255), TRIM), cuffs, TRIM);

  // A trapezoid on the front from 1.02 to 1.12, with a half width of 0.115 at the bottom and 0.075
  // at the top.
  const pocket = within(0.008, grow(TORSO, 0.02), (x, y, z) =>
    Math.max(Math.abs(y - 1.07) - 0.05, Math.abs(x) - 0.095 + (y - 1.07) * 0.4, -z),
  );
  const hood = without(
    0.02,
    blend(0.03, ellipsoid([0, 1.455, -0.005], [0.115, 0.048, 0.115]), ellipsoid([0, 1.4, -0.115], [0.115, 0.1, 0.06])),
    ellipsoid([0, 1.51, -0.04], [0.07, 0.05, 0.095]),
  );
  const drawstrings = [0.035, -0.035].flatMap((x) => plate([x, 1.385, 0.118], [0.01, 0.1, 0.012], chalk));
  // Sleeves need arm weights and the pocket follows the trunk, while hood and drawstrings stay
  // stiff on the chest.
  return [
    ...skinArms(striped),
    ...skinTrunk(onTheUpperBody(pocket, 70, mix(HOODIE, TRIM, 0.55))),
    ...rigid([...onTheUpperBody(hood, 260, HOODIE), ...drawstrings], 'chest'),
  ];
}

function cap(): Mesh {
  const dome = ellipsoid([0, 1.645, 0.014], [0.106, 0.098, 0.118]);
  // A sheet 18 mm thick behind the head. It sinks by 0.12 of the distance backwards and by twice
  // the square of the distance sideways, so at 0.08 to the side it hangs about 13 mm lower.
  const peak = within(
    0.005,
    ellipsoid([0, 1.65, -0.1], [0.088, 0.2, 0.1]),
    (x, y, z) => Math.abs(y - 1.672 - z * 0.12 + x * x * 2) - 0.009,
  );
  const opening = ellipsoid([0, 1.67, 0.13], [0.04, 0.034, 0.06]);
  // The opening is painted on the dome, not cut out of it. The dome is cut off below 1.648, and
  // the upper limit of 2 lies far above its top.
  return [
    ...stencil(onTheHead(within(0.006, dome, layer(1.648, 2)), 320, chalk), opening, bark),
    ...onTheHead(peak, 90, HOODIE),
    ...onTheHead(ellipsoid([0, 1.742, 0.014], [0.014, 0.009, 0.014]), 20, HOODIE),
  ];
}

function head(): Mesh {
  const neck = limb([0, 1.44, 0], [0, 1.54, 0.01], 0.052);
  const ears = mirrored(ellipsoid([0.094, 1.578, 0.005], [0.016, 0.028, 0.018]));
  // A band 3 cm high that stops at a depth of 0.06, where the goggles take over.
  const strap = within(0.004, grow(SKULL, 0.008), (_, y, z) => Math.max(Math.abs(y - 1.622) - 0.015, z - 0.06));
  // The outer vents sit about 8 mm further back than the middle one, to follow the curve of the
  // mask.
  const vents = [-0.026, 0, 0.026].flatMap((x) =>
    plate([x, 1.515, 0.13 - Math.abs(x) * 0.3], [0.011, 0.042, 0.016], charcoal),
  );
  // Turned about the body's upright axis first, which swings it towards +X, and moved forwards
  // afterwards. In the other order the shift would be turned as well.
  const filter = hard(tube(1.515, 0.07, 0.1, 0.021).rotate([0, 52, 0]).translate([0, 0, 0.034]), steel);
  // The stencil paints the back of the skull above 1.535 as hair, and leaves neck, ears and face
  // in the skin colour.
  const parts = [
    stencil(onTheHead(blend(0.01, SKULL, neck, ears), 300, skin), (_, y, z) => Math.max(z + 0.015, 1.535 - y), bark),
    cap(),
    goggles(signal, lens),
    onTheHead(strap, 80, charcoal),
    onTheHead(HALF_MASK, 200, chalk),
    vents,
    filter,
    flipped(filter),
  ];
  return rigid(parts.flat(), 'head');
}

export function speedsofter(): Mesh {
  // Paints the trousers below a height of 0.43 in the trim colour.
  const shins = (_: number, y: number) => y - 0.43;
  const legs = stencil(onTheLowerBody(trousers(0.72), 1100, TROUSERS), shins, TRIM);
  return [
    hoodie(),
    armbands(),
    head(),
    skinLegs(legs),
    belt(charcoal, steel),
    kneePads(charcoal),
    boots({ height: 0.19, upper: HOODIE, sole: chalk, laces: chalk }),
    hands({ palm: charcoal, fingers: skin }),
  ].flat();
}
