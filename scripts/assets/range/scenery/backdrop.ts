/**
 * What the model viewer shows behind a model when its room does not load: a brick wall and a stone floor in a pool of
 * light. The picture hangs 9 m square, 1.6 m behind the model, in a box of the darkness that it fades into.
 */
import { smooth } from '../kit/maths';
import { fbm, noise } from '../kit/random';
import { Canvas, over, type Rgb, rgb, scaled } from './paint';

const PIXELS = 1536;
const METRES = 9;
const CENTRE_ABOVE_FLOOR = 1.2;
/** The floor's perspective is true for a phone held here. */
const EYE = { height: 1.4, fromWall: 4 };
const MODEL_FROM_WALL = 1.6;
const BRICK = { width: 0.34, height: 0.115 };
const FLAGSTONE = 0.8;
const SKIRTING = 0.14;

const DARKNESS = rgb('#04070a');
const COLOURS = {
  brick: rgb('#a8604c'),
  burntBrick: rgb('#74484a'),
  mortar: rgb('#4c4448'),
  skirting: rgb('#3a404c'),
  stone: rgb('#8c8a90'),
  coolShade: rgb('#141c2c'),
};

/** Metres to the nearest joint of a row of pieces `size` long. */
const toJoint = (at: number, size: number) => Math.abs(at / size - Math.round(at / size)) * size;

const lit = (surface: Rgb, light: number) => over(COLOURS.coolShade, surface, light);

function brickwork(x: number, y: number): Rgb {
  const course = Math.floor(y / BRICK.height);
  const along = x + (course % 2) * (BRICK.width / 2);
  const firing = 0.5 + 0.5 * noise(Math.floor(along / BRICK.width), course, 0);
  const upperEdge = smooth(0.75, 0.92, y / BRICK.height - course);
  const face = scaled(over(COLOURS.brick, COLOURS.burntBrick, firing), 1 + 0.14 * upperEdge);
  const joint = Math.min(toJoint(along, BRICK.width), toJoint(y, BRICK.height));
  return scaled(over(COLOURS.mortar, face, smooth(0.003, 0.012, joint)), 1 + 0.1 * fbm(x * 5, y * 5, 2, 3));
}

function wall(x: number, y: number): Rgb {
  const surface = y < SKIRTING ? scaled(COLOURS.skirting, 1 + smooth(0.11, SKIRTING, y) * 0.5) : brickwork(x, y);
  const pool = Math.exp(-((x / 1.7) ** 2) - ((y - 1.5) / 1.7) ** 2);
  return lit(surface, 0.08 + 0.72 * pool);
}

function floor(pictureX: number, pictureY: number): Rgb {
  const nearness = EYE.height / (EYE.height - pictureY);
  const x = pictureX * nearness;
  const fromWall = EYE.fromWall * (1 - nearness);
  const joint = Math.min(toJoint(x + FLAGSTONE / 2, FLAGSTONE), toJoint(fromWall, FLAGSTONE) / 2);
  const tone = 0.07 * noise(Math.round(x / FLAGSTONE), Math.floor(fromWall / FLAGSTONE), 5);
  const wear = 0.1 * fbm(x * 3, fromWall * 3, 9, 4);
  const surface = scaled(COLOURS.stone, (1 + tone + wear) * (0.65 + 0.35 * smooth(0.001, 0.008, joint)));
  const pool = Math.exp(-((x / 1.2) ** 2) - ((fromWall - MODEL_FROM_WALL) / 1.3) ** 2);
  return lit(surface, (0.1 + 0.8 * pool) * (0.4 + 0.6 * smooth(0, 0.4, fromWall)));
}

export function backdrop(): Canvas {
  const canvas = new Canvas(PIXELS, PIXELS);
  for (let row = 0; row < PIXELS; row++) {
    for (let column = 0; column < PIXELS; column++) {
      const x = ((column + 0.5) / PIXELS - 0.5) * METRES;
      const up = (0.5 - (row + 0.5) / PIXELS) * METRES;
      const y = up + CENTRE_ABOVE_FLOOR;
      const vignette = smooth(METRES / 2, 1.8, Math.hypot(x, up));
      canvas.paint(column, row, over(DARKNESS, y < 0 ? floor(x, y) : wall(x, y), vignette));
    }
  }
  return canvas;
}
