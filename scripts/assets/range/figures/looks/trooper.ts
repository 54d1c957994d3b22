/** The player in full kit: helmet, plate carrier, pack and radio. 1.75 m. */
import { Color } from 'three';
import { blend, ellipsoid, grow, layer, mirrored, pillow, within, wrinkled } from '../../kit/field';
import { camouflage, stencil } from '../../kit/markings';
import { smooth } from '../../kit/maths';
import { dropInside, flipped, type Mesh } from '../../kit/mesh';
import { mix, PALETTE } from '../../kit/palette';
import { rigid } from '../../kit/rig';
import { skinArms, skinLegs, skinTrunk } from '../skeleton';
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
  pouch,
  SHIRT,
  TORSO,
  trousers,
} from './parts';

const { chalk, charcoal, earth, khaki, leather, lens, olive, rock, rust, sand, signal, skin, steel, teal, webbing } =
  PALETTE;

export interface Colours {
  cloth: Color;
  blotches: [broad: Color, sparse: Color];
  vest: Color;
  pouches: Color;
  helmet: Color;
  scarf: Color;
}

export const DESERT: Colours = {
  cloth: sand,
  blotches: [khaki, earth],
  vest: olive,
  pouches: webbing,
  helmet: mix(sand, chalk, 0.2),
  scarf: rust,
};

export const URBAN: Colours = {
  cloth: new Color('#aab4c8'),
  blotches: [rock, steel],
  vest: charcoal,
  pouches: khaki,
  helmet: new Color('#c3cbdc'),
  scarf: teal,
};

export const GUARD: Colours = {
  cloth: PALETTE.denim,
  blotches: [steel, charcoal],
  vest: rust,
  pouches: charcoal,
  helmet: chalk,
  scarf: lens,
};

/**
 * Three layers over the torso: a band round the waist from 1.03 to 1.2, thick plates up to 0.135
 * to either side, and two shoulder straps. The pads are 0.3 deep each way, so one pad shapes both
 * front and back.
 */
const VEST = blend(
  0.015,
  within(0.02, grow(TORSO, 0.022), layer(1.03, 1.2)),
  within(0.03, grow(TORSO, 0.045), pillow([0, 1.21, 0], [0.135, 0.17, 0.3], 0.04)),
  within(0.012, grow(TORSO, 0.024), mirrored(pillow([0.11, 1.4, 0], [0.034, 0.12, 0.3], 0.01))),
);

function uniform({ cloth, blotches }: Colours): Mesh {
  // Shirt faces hidden by the vest are dropped before the pattern is painted. The uniform
  // therefore has to be worn with the plate carrier, or the trunk shows a hole, and a change to
  // `VEST` changes the shirt too.
  const top = camouflage(dropInside(onTheUpperBody(SHIRT, 850, cloth), VEST), 11, blotches);
  const bottom = camouflage(onTheLowerBody(trousers(0.66), 800, cloth), 11, blotches);
  return [...skinArms(top), ...skinLegs(bottom), ...armbands()];
}

function plateCarrier({ vest, pouches }: Colours): Mesh {
  // Pouches further out sit further back, at about 0.162 against 0.172 in the middle. The steel
  // plate's face is at 0.174 and the two patches span 0.173 to 0.177, so they are sunk 1 mm into
  // it and don't flicker against its surface.
  const parts = [
    onTheUpperBody(VEST, 380, vest),
    ...[-0.082, 0, 0.082].map((x) => pouch([x, 1.13, 0.172 - Math.abs(x) * 0.12], [0.072, 0.13, 0.05], pouches)),
    plate([0, 1.305, 0.163], [0.15, 0.07, 0.022], steel, 0.007),
    plate([0.03, 1.305, 0.175], [0.055, 0.034, 0.004], signal),
    plate([-0.035, 1.305, 0.175], [0.045, 0.012, 0.004], chalk),
    onTheUpperBody(pillow([0, 1.24, -0.175], [0.115, 0.15, 0.055], 0.045), 110, pouches),
    pouch([0, 1.19, -0.235], [0.15, 0.12, 0.04], vest),
  ];
  const radio = [
    plate([0.14, 1.3, -0.15], [0.05, 0.12, 0.045], charcoal, 0.008),
    plate([0.145, 1.48, -0.15], [0.009, 0.26, 0.009], charcoal),
  ];
  // The carrier bends with the trunk, but the radio hangs on the chest alone so that its thin
  // aerial stays straight.
  return [...skinTrunk(parts.flat()), ...rigid(radio.flat(), 'chest')];
}

function head({ helmet, vest }: Colours): Mesh {
  const dome = ellipsoid([0, 1.632, 0.008], [0.124, 0.118, 0.138]);
  const brim = ellipsoid([0, 1.66, 0.04], [0.112, 0.016, 0.125]);
  // The helmet's edge lies at 1.565 behind the head and climbs to 1.65 at the front, which leaves
  // the goggles clear.
  const shell = within(0.01, blend(0.012, dome, brim), (_, y, z) => 1.565 + 0.085 * smooth(-0.07, 0.07, z) - y);
  // The strap lies 6 mm outside the dome and tilts: its middle is at 1.622 beside the head and at
  // 1.632 a further 0.1 back. It ends at a depth of 0.03, short of the face.
  const strap = within(0.004, grow(dome, 0.006), (_, y, z) =>
    Math.max(Math.abs(y - 1.622 + z * 0.1) - 0.014, z - 0.03),
  );
  // Built for the +X side alone. `flipped` adds the other ear cup and rail below.
  const side = [
    ...onTheHead(pillow([0.105, 1.582, 0.005], [0.024, 0.044, 0.036], 0.02), 50, vest),
    ...plate([0.119, 1.655, 0], [0.014, 0.022, 0.09], charcoal),
  ];
  // The skull is painted charcoal behind a depth of 0.06, so skin shows just on the face, between
  // the mask and the helmet. Few triangles will do, as most of it is covered.
  const parts = [
    stencil(onTheHead(SKULL, 100, skin), (_x, _y, z) => z - 0.06, charcoal),
    goggles(signal, lens),
    onTheHead(HALF_MASK, 130, vest),
    onTheHead(shell, 300, helmet),
    onTheHead(strap, 100, charcoal),
    plate([0, 1.692, 0.128], [0.044, 0.044, 0.022], charcoal, 0.006),
    side,
    flipped(side),
  ];
  return rigid(parts.flat(), 'head');
}

export function trooper(colours: Colours): Mesh {
  // It fits the head's box, whose floor is 1.36, since its lowest point is 1.375. A scarf that
  // hung lower would need other bounds.
  const scarf = blend(
    0.03,
    ellipsoid([0, 1.462, 0.005], [0.105, 0.048, 0.11]),
    ellipsoid([0, 1.43, 0.085], [0.065, 0.055, 0.045]),
  );
  // The scarf is bound to the chest, so the head turns above it without twisting the cloth.
  return [
    uniform(colours),
    plateCarrier(colours),
    head(colours),
    rigid(
      onTheHead(
        wrinkled(scarf, () => 0.006),
        140,
        colours.scarf,
      ),
      'chest',
    ),
    belt(charcoal, colours.pouches),
    kneePads(charcoal),
    boots({ height: 0.26, upper: leather, sole: charcoal, laces: khaki }),
    hands({ palm: leather, fingers: mix(leather, khaki, 0.5) }),
  ].flat();
}
