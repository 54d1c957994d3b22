interface Point {
  x: number;
  y: number;
}

/** x to the right, y down, within the unit disc. */
export type StickReport = (x: number, y: number) => void;

export const AT_REST: Point = { x: 0, y: 0 };

/** While held, a stick reports its deflection at a steady rate, however often the finger moves. */
export function createStick(radius: number, tickMs: number, report: StickReport) {
  let origin = AT_REST;
  let vector = AT_REST;
  let timer: ReturnType<typeof setInterval> | undefined;

  function release(): void {
    clearInterval(timer);
    vector = AT_REST;
  }

  return {
    hold(x: number, y: number): void {
      release();
      origin = { x, y };
      timer = setInterval(() => report(vector.x, vector.y), tickMs);
    },
    /** Gives the knob's offset in points. */
    move(x: number, y: number): Point {
      const dx = x - origin.x;
      const dy = y - origin.y;
      const scale = Math.max(radius, Math.hypot(dx, dy));
      vector = { x: dx / scale, y: dy / scale };
      return { x: vector.x * radius, y: vector.y * radius };
    },
    release,
  };
}
