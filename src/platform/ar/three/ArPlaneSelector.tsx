import { useEffect, useEffectEvent } from 'react';
import { Plane, type Ray, Vector3 } from 'three';
import type { PlaneSelectorProps, Vector } from '#/platform/ar/contract';
import { EYE } from './gaze';
import { registerMaterials } from './materials';
import { ArPolylines, ArQuad } from './shapes';
import { useWorld } from './world';

// This engine sees nothing of the room, so one floor stands in for its planes.

const FLOOR_Y = EYE[1] - 1.4;
const FLOOR = new Plane(new Vector3(0, 1, 0), -FLOOR_Y);
/** From the eye to each side. Without an end, a tap near the horizon would put a model out of sight. */
const REACH_M = 8;
const CELL_M = 0.5;

// biome-ignore format: a line to a row
const GRID = Array.from({ length: (2 * REACH_M) / CELL_M + 1 }, (_, index) => index * CELL_M - REACH_M).flatMap(
  (at): Vector[][] => [
    [[at, 0, -REACH_M], [at, 0, 0], [at, 0, REACH_M]],
    [[-REACH_M, 0, at], [0, 0, at], [REACH_M, 0, at]],
  ],
);

registerMaterials({ planeSelector: { color: '#ffffff', blend: 'alpha', writesDepth: false } });

export function ArPlaneSelector({ onSelect }: PlaneSelectorProps) {
  const world = useWorld();
  const select = useEffectEvent((sight: Ray) => {
    const point = sight.intersectPlane(FLOOR, new Vector3());
    if (point && Math.max(Math.abs(point.x), Math.abs(point.z)) <= REACH_M) onSelect(point.toArray());
  });
  useEffect(() => {
    world.onTap = (sight) => select(sight);
    return () => {
      world.onTap = undefined;
    };
  }, [world]);

  const floor = { position: [0, FLOOR_Y, 0], material: 'planeSelector' } as const;
  return (
    <>
      <ArQuad {...floor} rotation={[-90, 0, 0]} width={2 * REACH_M} height={2 * REACH_M} opacity={0.1} />
      <ArPolylines {...floor} lines={GRID} thickness={0.006} opacity={0.45} />
    </>
  );
}
