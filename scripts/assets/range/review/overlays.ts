/*
 * Turns an overlay description into three.js lines. A line is drawn through its own points; a box
 * or ellipsoid reuses unit outlines, which the group then moves to the centre and scales to the
 * size.
 */
import { BufferGeometry, Group, Line, LineBasicMaterial, type Object3D } from 'three';
import { type Point, times, vec } from '../kit/maths';
import type { Overlay } from './shot';

/**
 * Point 48 completes the full turn and repeats point 0, which closes the ring. `SQUARE` closes the
 * same way with its fifth point.
 */
const RING = times(49, (i) => [Math.cos((i * Math.PI) / 24) / 2, Math.sin((i * Math.PI) / 24) / 2]);
const SQUARE = times(5, (i) => [i % 4 < 2 ? -0.5 : 0.5, (i + 1) % 4 < 2 ? -0.5 : 0.5]);

/** One unit across. */
const OUTLINES: Record<'box' | 'ellipsoid', Point[][]> = {
  box: [-0.5, 0.5].flatMap((side) => [
    SQUARE.map(([u, v]): Point => [u, v, side]),
    SQUARE.map(([u, v]): Point => [side, u, v]),
  ]),
  ellipsoid: [RING.map(([u, v]) => [u, v, 0]), RING.map(([u, v]) => [u, 0, v]), RING.map(([u, v]) => [0, u, v])],
};

function polyline(points: readonly Point[]): Line {
  const geometry = new BufferGeometry().setFromPoints(points.map((point) => vec(...point)));
  // Without a depth test, and with a later render order, the lines stay visible through the model.
  const line = new Line(geometry, new LineBasicMaterial({ color: '#00ffd0', depthTest: false, transparent: true }));
  line.renderOrder = 1;
  return line;
}

export function overlayObject(overlay: Overlay): Object3D {
  if (overlay.shape === 'line') return polyline(overlay.points);
  const group = new Group().add(...OUTLINES[overlay.shape].map((points) => polyline(points)));
  group.position.set(...overlay.centre);
  group.scale.set(...overlay.size);
  return group;
}
