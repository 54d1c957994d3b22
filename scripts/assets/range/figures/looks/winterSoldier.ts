/** A snow suit under a leather chest rig, a blanket roll, tall boots and a fur hat. 1.8 m to the top of the hat. */
import { Color } from 'three';
import { blend, ellipsoid, type Field, grow, layer, limb, mirrored, pillow, within } from '../../kit/field';
import { camouflage, stencil } from '../../kit/markings';
import { times } from '../../kit/maths';
import { dropInside, hard, type Mesh } from '../../kit/mesh';
import { mix, PALETTE } from '../../kit/palette';
import { noise } from '../../kit/random';
import { rigid } from '../../kit/rig';
import { CrossSection, Manifold } from '../../kit/solid';
import { skinArms, skinLegs, skinTrunk } from '../skeleton';
import { goggles, SKULL } from './face';
import {
  armbands,
  belt,
  boots,
  hands,
  onTheHead,
  onTheLowerBody,
  onTheUpperBody,
  pouch,
  SHIRT,
  TORSO,
  trousers,
} from './parts';

const { charcoal, leather, olive, rock, rust, steel, teal } = PALETTE;
const SNOW = new Color('#dde6f7');
const BIRCH: [Color, Color] = [new Color('#aab6d0'), steel];
const FUR = new Color('#b0a8b8');
const RED = new Color('#d03038');

/**
 * The noise pushes the surface in and out by a few millimetres. It varies more slowly in height
 * than across, so the tufts are drawn out upwards.
 */
const furry =
  (shape: Field): Field =>
  (x, y, z) =>
    shape(x, y, z) + 0.004 * noise(x * 55, y * 40, z * 55);

/**
 * A paint that depends on position: where the noise is 0.5, the colour is 0.3 of the way from fur
 * to snow.
 */
const fur = ({ x, y, z }: { x: number; y: number; z: number }) =>
  mix(FUR, SNOW, 0.15 + 0.3 * noise(x * 45, y * 45, z * 45));

/**
 * A chest band from 1.07 to 1.25 with two shoulder straps. It also decides which shirt faces are
 * dropped, so both change together.
 */
const HARNESS = blend(
  0.012,
  within(0.015, grow(TORSO, 0.024), layer(1.07, 1.25)),
  within(0.01, grow(TORSO, 0.018), mirrored(pillow([0.105, 1.4, 0], [0.028, 0.18, 0.3], 0.01))),
);

function star(): Mesh {
  // Ten corners, 36° apart, switch between the radii 0.036 and 0.015, with the first pointing up.
  // The minus sign makes them run anticlockwise, the winding that counts as solid; the other way
  // round the outline would be empty.
  const points = times(10, (i): [number, number] => {
    const radius = i % 2 ? 0.015 : 0.036;
    return [-radius * Math.sin((i * Math.PI) / 5), radius * Math.cos((i * Math.PI) / 5)];
  });
  // Extruded from 0 and then moved, the star spans depths 0.148 to 0.162. The front flap reaches
  // 0.15, so the star's back is sunk into the fur.
  return hard(Manifold.extrude(new CrossSection([points]), 0.014).translate([0, 1.722, 0.148]), RED);
}

function head(): Mesh {
  // The top is at 1.722 + 0.078 = 1.8, which sets the figure's full height.
  const crown = pillow([0, 1.722, 0.012], [0.116, 0.078, 0.122], 0.075);
  const frontFlap = pillow([0, 1.72, 0.122], [0.098, 0.06, 0.028], 0.027);
  const earFlaps = mirrored(
    blend(
      0.03,
      pillow([0.116, 1.64, 0], [0.024, 0.07, 0.066], 0.023),
      ellipsoid([0.126, 1.55, 0.02], [0.022, 0.06, 0.044]),
    ),
  );
  const neckFlap = pillow([0, 1.63, -0.088], [0.1, 0.07, 0.028], 0.027);
  const balaclava = blend(
    0.03,
    SKULL,
    limb([0, 1.57, 0.1], [0, 1.51, 0.075], 0.026, 0.036),
    limb([0, 1.44, 0], [0, 1.52, 0.01], 0.055),
  );
  // The flaps are blended into one shape before the fur is added, so they share a triangle budget
  // and the noise runs on across their joins.
  const parts = [
    onTheHead(balaclava, 200, SNOW),
    goggles(teal, new Color('#9fe6ff')),
    onTheHead(crown, 200, rock),
    onTheHead(furry(blend(0.008, frontFlap, earFlaps, neckFlap)), 520, fur),
    star(),
  ];
  return rigid(parts.flat(), 'head');
}

function load(): Mesh {
  // The limb is longer than needed and is cut at 0.19 to either side, which gives the roll flat
  // ends in place of round ones.
  const roll = within(0.01, limb([-0.3, 1.33, -0.175], [0.3, 1.33, -0.175], 0.058), (x) => Math.abs(x) - 0.19);
  // Stripes 32 mm wide at 0.105 to either side. They are painted on the roll and add no shape.
  const ties = mirrored((x) => Math.abs(x - 0.105) - 0.016);
  const collar = ellipsoid([0, 1.455, -0.005], [0.125, 0.045, 0.12]);
  const onTheRig = [
    onTheUpperBody(HARNESS, 360, leather),
    ...[-0.084, 0, 0.084].map((x) =>
      pouch([x, 1.165, 0.16 - Math.abs(x) * 0.16], [0.074, 0.18, 0.05], mix(leather, rust, 0.55)),
    ),
    pouch([0, 1.17, -0.165], [0.2, 0.17, 0.07], mix(leather, rust, 0.55)),
  ];
  const onTheShoulders = [stencil(onTheUpperBody(roll, 200, olive), ties, leather), onTheHead(furry(collar), 160, fur)];
  // Harness and pouches bend with the trunk. The roll and the collar are held by the chest alone,
  // or the roll would bend like cloth.
  return [...skinTrunk(onTheRig.flat()), ...rigid(onTheShoulders.flat(), 'chest')];
}

export function winterSoldier(): Mesh {
  // Faces under the harness are gone from the shirt, so `load` has to be part of the same figure
  // to cover the gap.
  const top = camouflage(dropInside(onTheUpperBody(SHIRT, 1000, SNOW), HARNESS), 9, BIRCH);
  // The trousers end 30% of the way down the shin, because these boots reach up to 0.37.
  const bottom = camouflage(onTheLowerBody(trousers(0.3), 950, SNOW), 9, BIRCH);
  return [
    skinArms(top),
    skinLegs(bottom),
    armbands(),
    load(),
    head(),
    belt(leather, olive),
    boots({ height: 0.37, upper: charcoal, sole: mix(charcoal, rock, 0.3) }),
    hands({ palm: olive }),
  ].flat();
}
