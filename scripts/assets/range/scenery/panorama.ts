/** The skies' projection. A bearing is in radians right of downrange, an elevation in degrees above the horizon. */

export const WIDTH = 4096;
export const HEIGHT = WIDTH / 2;
export const PIXELS_PER_DEGREE = HEIGHT / 180;

/** The player's eye above the ground, in metres. */
export const EYE_HEIGHT = 1.54;

/** Where the range's floor ends. The woods come down this far, and so hide its edge. */
export const FLOOR_EDGE = -0.9;

export const bearingAt = (x: number) => (x / WIDTH - 0.5) * 2 * Math.PI;

export const elevationAt = (y: number) => 90 - y / PIXELS_PER_DEGREE;

export const rowAt = (elevation: number) => (90 - elevation) * PIXELS_PER_DEGREE;
