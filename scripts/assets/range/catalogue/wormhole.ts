/** A dark funnel with streams of light that wind out of its depth. Creatures crawl on the wall that the viewer knows. */
import { Color, Matrix4 } from 'three';
import { axialZ, PORTAL_MOUTH_R, wallFraction } from '../../../../src/sim/ar/viewer/portal/geometry';
import { type Clip, sampleClip } from '../kit/clip';
import type { Model } from '../kit/glb';
import { clamp, lerp, smooth, times, vec } from '../kit/maths';
import { lattice, type Mesh, moved, type Vertex } from '../kit/mesh';
import { mix } from '../kit/palette';
import { random } from '../kit/random';
import { rigid, type Skeleton, skeleton, turn } from '../kit/rig';

const TURN = 2 * Math.PI;
const SECONDS = 4;
const WAVES = ['wave0', 'wave1', 'wave2'];

const NIGHT = new Color('#070420');
const INDIGO = new Color('#2b1790');
const VIOLET = new Color('#8a3dff');
const AZURE = new Color('#2fb8ff');
const WHITE_HOT = new Color('#e4fbff');

/** `lift` is the share of the radius by which it floats off the wall. */
function onWall(u: number, angle: number, lift = 0, alpha = 1): Vertex {
  const radius = PORTAL_MOUTH_R * wallFraction(u) * (1 - lift);
  const position = vec(radius * Math.cos(angle), radius * Math.sin(angle), axialZ(u));
  // One normal for all, along the axis: the room's lights then put no bright side on what seems to glow.
  return { position, normal: vec(0, 0, 1), colour: NIGHT, alpha };
}

/** How far the streams have wound at `u`. */
const winding = (u: number) => TURN * 1.15 * (1 - u) ** 0.8;
/** From nothing to 1 and back. */
const swell = (share: number) => Math.sin(Math.PI * clamp(share));

function wall(): Mesh {
  const inside = lattice(46, 30, (u, around) => {
    const arms = 0.5 + 0.5 * Math.sin(5 * TURN * around);
    const colour = mix(NIGHT, INDIGO, smooth(0.2, 1, u) * lerp(0.15, 1, arms));
    return { ...onWall(u, TURN * around + winding(u)), colour };
  });
  const outside = lattice(24, 23, (around, u) => ({
    ...onWall(u, TURN * around),
    colour: mix(NIGHT, INDIGO, 0.5 * u),
  }));
  return rigid([...inside, ...outside], 'root');
}

interface Streams {
  count: number;
  /** Radians. */
  width: number;
  lift: number;
  strength: number;
  /** Each reaches over this much of the tunnel. */
  length: number;
  bone: string;
}

/** Bright along their middle, and fading to both edges and both ends. */
function streams(seed: number, { count, width, lift, strength, length, bone }: Streams): Mesh {
  const draw = random(seed);
  const mesh = times(count, (index) => {
    const angle = (TURN * (index + 0.6 * draw())) / count;
    const end = Math.min(1, lerp(length, 1.25, draw()));
    return lattice(Math.round(60 * length), 2, (along, across) => {
      const u = end - length * (1 - along);
      const body = swell(along ** 1.7);
      return onWall(u, angle + winding(u) + width * body * (across - 0.5), lift, strength * body * swell(across));
    });
  });
  return rigid(mesh.flat(), bone);
}

/** A flat ring in the plane at `u`, brightest between its two radii. */
function ring(u: number, inner: number, outer: (angle: number) => number, peak: number, strength: number): Mesh {
  return lattice(2, 60, (out, around) => {
    const angle = TURN * around;
    const radius = [inner, peak, outer(angle)][2 * out];
    return onWall(u, angle, 1 - radius, out === 0.5 ? strength : 0);
  });
}

const aheadOfMouth = (mesh: Mesh, by: number) => moved(mesh, new Matrix4().makeTranslation(0, 0, by));

const flames = (count: number, reach: number) => (angle: number) =>
  1.05 + reach * (0.55 + 0.3 * Math.sin(count * angle) + 0.15 * Math.sin((2 * count + 1) * angle + 1));

/** The light at the far end. */
const depths = () =>
  lattice(10, 12, (along, around) => onWall(0.42 * along, TURN * around, along ? 0.05 : 1, (1 - along) ** 1.3));

function sparks(): Mesh {
  const draw = random(9);
  const mesh = times(45, () => {
    const angle = TURN * draw();
    const u = lerp(0.7, 1, draw() ** 0.4);
    const lift = u > 0.93 ? lerp(-0.22, 0.3, draw()) : lerp(0.1, 0.5, draw());
    const size = lerp(0.006, 0.014, draw());
    return lattice(2, 2, (along, across) =>
      onWall(u, angle + 9 * size * (along - 0.5), lift + 2 * size * (across - 0.5), swell(along) * swell(across)),
    );
  });
  return rigid(mesh.flat(), 'counter');
}

/** Made at the mouth's size about the origin, to be carried along the wall by its bone. */
const wave = (bone: string) =>
  rigid(
    ring(1, 0.86, () => 0.97, 0.94, 0.55),
    bone,
  ).map((vertex) => ({ ...vertex, position: vertex.position.setZ(0) }));

function swirl(bones: Skeleton): Clip {
  return sampleClip('Animation', SECONDS, bones, (seconds) => {
    const share = seconds / SECONDS;
    bones.current.quaternion.copy(turn(0, 0, 360 * share));
    // The viewer spins the whole the other way, twice in this time: these all but stand still against it.
    bones.counter.quaternion.copy(turn(0, 0, 720 * share + 20 * Math.sin(TURN * share)));
    WAVES.forEach((name, index) => {
      const age = (share + index / WAVES.length) % 1;
      const u = 1 - (1 - age) ** 1.6;
      bones[name].position.z = axialZ(u) - 0.01;
      bones[name].scale.setScalar(wallFraction(u));
    });
  });
}

export function wormhole(): Model {
  const moving = ['current', 'counter', ...WAVES].map((name) => [name, ['root', [0, 0, 0]]]);
  const bones: Skeleton = skeleton({ root: [null, [0, 0, 0]], ...Object.fromEntries(moving) });
  const violet = [
    ...streams(1, { count: 7, width: 0.85, lift: 0.04, strength: 0.8, length: 0.7, bone: 'root' }),
    ...streams(4, { count: 4, width: 0.6, lift: -0.08, strength: 0.8, length: 0.9, bone: 'root' }),
    ...rigid(ring(1, 0.8, flames(7, 0.26), 1, 0.85), 'current'),
  ];
  const azure = [
    ...streams(2, { count: 9, width: 0.3, lift: 0.07, strength: 0.9, length: 0.55, bone: 'current' }),
    ...streams(5, { count: 3, width: 0.16, lift: -0.12, strength: 0.9, length: 0.7, bone: 'current' }),
    ...WAVES.flatMap(wave),
  ];
  const white = [
    ...streams(3, { count: 12, width: 0.05, lift: 0.1, strength: 1, length: 0.3, bone: 'current' }),
    ...rigid(depths(), 'root'),
    ...sparks(),
  ];
  // What is see-through is drawn from far to near by its middle, so the rim's bright rings stand apart to come last.
  const glows = [
    { mesh: violet, colour: VIOLET },
    { mesh: azure, colour: AZURE },
    { mesh: white, colour: WHITE_HOT },
    { mesh: rigid(aheadOfMouth(ring(1, 0.9, flames(9, 0.08), 1, 0.95), 0.01), 'counter'), colour: AZURE },
    {
      mesh: rigid(
        aheadOfMouth(
          ring(1, 0.97, () => 1.03, 1, 1),
          0.02,
        ),
        'root',
      ),
      colour: WHITE_HOT,
    },
  ];
  return { mesh: wall(), glows, bones, clips: [swirl(bones)], standsPosed: true, roughness: 1 };
}
