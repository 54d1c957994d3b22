/** What a sheet asks the page to draw. Metres and degrees, on the field's axes: X right, Y up, -Z downrange. */
import type { Point } from '../kit/maths';

export interface Item {
  /** Its path below `assets/`. */
  file: string;
  /** The scale at which the app draws it. */
  scale: number | Point;
  position?: Point;
  /** About X, Y and Z, in three's default order. */
  rotation?: Point;
  /** Placed relative to the camera, as a first-person weapon is. */
  held?: boolean;
  clip?: string;
  seconds?: number;
}

/** Drawn in lines over everything else. A box's or an ellipsoid's `size` is its full extent. */
export type Overlay =
  { shape: 'box' | 'ellipsoid'; centre: Point; size: Point } | { shape: 'line'; points: readonly Point[] };

export type Mood = 'dusk' | 'dark' | 'studio';

export type Size = readonly [width: number, height: number];

export interface Shot {
  size: Size;
  items: Item[];
  overlays?: Overlay[];
  label?: string;
  eye?: Point;
  look?: Point;
  /** Vertical. */
  fov?: number;
  /** Makes the view one without perspective that is this many metres high, to hold a model against an outline. */
  orthographic?: number;
  mood?: Mood;
  /** Grey with a one-metre grid in place of sky and floor. */
  plain?: boolean;
  /** Adds the HUD's crosshair and muzzle mark. */
  hud?: boolean;
}

export interface ClipInfo {
  name: string;
  seconds: number;
}

export interface Measurements {
  /** Of the posed body, without its shadow. */
  min: Point;
  max: Point;
  bones: Record<string, Point>;
}

export interface Stage {
  /** A PNG in base64. */
  shoot(shot: Shot): Promise<string>;
  clipsOf(file: string): Promise<ClipInfo[]>;
  measure(item: Item): Promise<Measurements>;
}

declare global {
  interface Window {
    stage: Stage;
  }
}

export const PHONE: Size = [360, 780];
export const FIELD_OF_VIEW = (2 * Math.atan(7 / 13) * 180) / Math.PI;
