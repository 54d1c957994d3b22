export interface StickVector {
  x: number;
  y: number;
}

export const AT_REST: StickVector = { x: 0, y: 0 };

/** A finger's way since it came down, as a point in the unit disc. */
export function deflection(dx: number, dy: number, radius: number): StickVector {
  const scale = Math.max(radius, Math.hypot(dx, dy));
  return { x: dx / scale, y: dy / scale };
}
