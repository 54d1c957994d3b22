/*
 * Tests how Gaze turns sensor angles, drags and steering into a pose, and how Lens relates points
 * of the world to places on the view. Sensor readings go through a helper that takes degrees and
 * lets the smoothing settle before it returns the pose.
 */
import { Vector3 } from 'three';
import type { Vector } from '#/platform/ar/contract';
import { Gaze } from './gaze';
import { Lens } from './lens';
import { Placed } from './placed';

const rad = (degrees: number) => (degrees * Math.PI) / 180;
const near = (vector: Vector) => vector.map((value) => expect.closeTo(value, 5));

/**
 * A second against a smoothing time of 16 ms leaves e^-62.5 of the way, so the pose is practically
 * the wanted one.
 */
function sense(gaze: Gaze, alpha: number, beta: number, gamma: number, screen = 0) {
  gaze.sense({ alpha: rad(alpha), beta: rad(beta), gamma: rad(gamma), screen: rad(screen) });
  gaze.advance(1000, 1);
  return gaze.pose();
}

test('the first heading is downrange, however the phone is held, and turns count from it', () => {
  // Upright, tilted and flat. The flat phone looks straight down, so its heading has to come from
  // its right edge.
  for (const [beta, gamma] of [
    [90, 0],
    [45, 0],
    [0, 0],
  ]) {
    const gaze = new Gaze();
    sense(gaze, 130, beta, gamma);
    expect(sense(gaze, 130, 90, 0).forward).toEqual(near([0, 0, -1]));
    // Alpha falls by 90°, a turn to the right, so forward goes from -Z to +X. Beta is 30° past
    // upright, which lifts it to a height of 0.5.
    expect(sense(gaze, 40, 120, 0).forward).toEqual(near([Math.cos(rad(30)), 0.5, 0]));
    gaze.centre();
    expect(sense(gaze, 40, 90, 0).forward).toEqual(near([0, 0, -1]));
  }
});

test('a phone on its side with a turned picture looks level', () => {
  expect(sense(new Gaze(), 0, 0, -90, 90).up).toEqual(near([0, 1, 0]));
});

test('a node with the reported rotation looks where the camera does, and the angles leap nowhere in a turn', () => {
  const gaze = new Gaze();
  sense(gaze, 0, 90, 0);
  const pose = sense(gaze, 70, 172, 6);
  // The sine of the pitch is cos 8° × cos 6°, about 0.985, which makes 80°.
  expect(pose.rotation[0]).toBeCloseTo(80, 0);
  const node = Object.assign(new Placed('node'), { props: { rotation: pose.rotation } });
  node.place();
  expect(new Vector3(0, 0, -1).applyMatrix4(node.matrix).toArray()).toEqual(near(pose.forward));
  expect(new Vector3(0, 1, 0).applyMatrix4(node.matrix).toArray()).toEqual(near(pose.up));
  // The heading crosses 90° here, where an order with Y in the middle would flip the other two
  // angles by half a turn.
  for (const alpha of [89, 90, 91]) expect(sense(gaze, alpha, 92, 0).rotation).toEqual(near([2, alpha, 0]));
});

test('dragging stops short of the zenith, and gives way to the sensors', () => {
  const gaze = new Gaze();
  // The 120° are held at 85°, while the 20° of heading pass unchanged.
  gaze.drag(rad(20), rad(120));
  expect(gaze.pose().rotation).toEqual(near([85, 20, 0]));
  sense(gaze, 10, 90, 0);
  gaze.drag(1, 1);
  expect(gaze.pose().rotation).toEqual(near([0, 0, 0]));
});

test('the scope draws what lies at p at magnification × p + shift, and the projection knows nothing of it', () => {
  const lens = new Lens();
  lens.set(360, 780, { magnification: 4, shiftX: -12, shiftY: 30 });
  // At 13 m one metre covers 780 / 14 dp, about 55.7, so 0.7 m makes 39 dp and 7/3 m makes 130.
  const point: Vector = [0.7, -7 / 3, -13];
  expect(lens.project(point)).toEqual({ x: expect.closeTo(180 + 39), y: expect.closeTo(390 + 130) });
  const drawn = new Vector3(...point).project(lens.camera);
  expect([drawn.x * 180, -drawn.y * 390, 0]).toEqual(near([4 * 39 - 12, 4 * 130 + 30, 0]));
});

test('a steered view ignores drags, comes back to the dragged one, and gives way to the sensors', () => {
  const gaze = new Gaze();
  const rotationWith = (pitch?: number) => {
    gaze.steer(pitch);
    gaze.advance(1000, 1);
    return gaze.pose().rotation;
  };
  gaze.drag(rad(20), rad(5));
  expect(rotationWith(-35)).toEqual(near([-35, 0, 0]));
  // Ignored while a pitch is steered: afterwards the view is at the first drag's 5 and 20, not at
  // 15 and 30.
  gaze.drag(rad(10), rad(10));
  expect(rotationWith(undefined)).toEqual(near([5, 20, 0]));
  sense(gaze, 0, 90, 0);
  expect(rotationWith(-35)).toEqual(near([0, 0, 0]));
});
