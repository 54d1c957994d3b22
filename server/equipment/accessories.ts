import type { Accounts } from '../account/accounts';
import type { Routes } from '../http/app';
import { HttpError } from '../http/error';
import { once } from '../once';
import { glbFile, type Point, stlFile } from './meshFiles';
import { phoneMount } from './phoneMount';

const HANDS = [
  { hand: 'r', side: 'right' },
  { hand: 'l', side: 'left' },
] as const;

const CAMO: [Point, Point, Point, Point] = [
  [84, 96, 60],
  [128, 136, 88],
  [182, 166, 126],
  [104, 82, 62],
];

/** Blotches a few centimetres wide; painted cell by cell they give a pixel pattern. */
function camo([x, y, z]: Point): Point {
  const wave =
    Math.sin(x * 0.13 + 2 * Math.sin(z * 0.17)) +
    Math.sin(z * 0.15 + 2 * Math.sin(y * 0.19)) +
    Math.sin(y * 0.11 + 2 * Math.sin(x * 0.09));
  return CAMO[wave > 0.9 ? 0 : wave > 0 ? 1 : wave > -1.1 ? 2 : 3];
}

const models = new Map(
  HANDS.flatMap(({ hand, side }) => [
    [`phone-mount-${side}.stl`, once(() => stlFile(phoneMount(hand), `Phone mount, ${side} side, mm`))],
    [`phone-mount-${side}.glb`, once(() => glbFile(phoneMount(hand, 3, camo)))],
  ]),
);

export const accessoryRoutes = (accounts: Accounts): Routes => ({
  'GET /accessories/phone-mount': accounts.member((_account, { origin }) => ({
    json: {
      variants: HANDS.map(({ hand, side }) => ({
        hand,
        model_url: `${origin}/models/phone-mount-${side}.glb`,
        stl_url: `${origin}/models/phone-mount-${side}.stl`,
        stl_filename: `halvorex-phone-mount-${side}.stl`,
      })),
    },
  })),
});

export const accessoryFiles: Routes = {
  'GET /models/:name': ({ params }) => {
    const { name = '' } = params;
    const model = models.get(name);
    if (!model) throw new HttpError(404, 'not_found', 'There is no such model.');
    const type = name.endsWith('.stl') ? 'model/stl' : 'model/gltf-binary';
    return { file: { bytes: model(), type, headers: { 'Cache-Control': 'public, max-age=300' } } };
  },
};
