import { readFileSync, statSync } from 'node:fs';
import { type Animation, type Document, WebIO } from '@gltf-transform/core';
import { Vector3 } from 'three';
import {
  BALLOON,
  BALLOON_CENTRE_Y,
  BALLOON_SCALE,
  PLATE_FACE_Z,
  PLATE_OUTLINE,
  PLATE_SCALE,
} from '../targets/hitAreas';
import { PLACEMENTS, placementMatrix } from './placements';

const pathOf = (name: string) => `assets/shooting-sim/models/${name}.glb`;
const read = (name: string) => new WebIO().readBinary(new Uint8Array(readFileSync(pathOf(name))));
const bodyOf = (model: Document) => model.getRoot().listMeshes()[0].listPrimitives()[0];

/** In metres, three for each triangle. */
function cornersOf(model: Document, scale: number): Vector3[] {
  const body = bodyOf(model);
  const positions = body.getAttribute('POSITION')?.getArray() ?? [];
  return Array.from(body.getIndices()?.getArray() ?? [], (index) =>
    new Vector3().fromArray(positions, index * 3).multiplyScalar(scale),
  );
}

function tracksOf(clip: Animation) {
  return clip.listChannels().map((channel) => {
    const node = channel.getTargetNode();
    const output = channel.getSampler()?.getOutput();
    return {
      bone: node?.getName(),
      path: channel.getTargetPath(),
      rest: (channel.getTargetPath() === 'rotation' ? node?.getRotation() : node?.getTranslation()) ?? [],
      seconds: channel.getSampler()?.getInput()?.getMax([])[0] ?? 0,
      keys: Array.from({ length: output?.getCount() ?? 0 }, (_, i) => output?.getElement(i, [] as number[]) ?? []),
    };
  });
}

const distance = (a: number[], b: number[]) => Math.hypot(...a.map((value, i) => value - b[i]));

describe.each([
  {
    key: 'shutter_fn502',
    idle: 'Armature|FN_Shot',
    shot: 'Armature|FN_Shot',
    reload: 'Armature|FN_ReloadFull',
    reloadSeconds: 2.6,
  },
  { key: 'm4', idle: 'M4_Idle', shot: 'M4_Shot', reload: 'M4_Reload', reloadSeconds: 3.7 },
  { key: 'snipper', idle: 'SNIP_Idle', shot: 'SNIP_Shot', reload: 'SNIP_Reload', reloadSeconds: 2.6 },
] as const)('the first-person $key', ({ key, idle, shot, reload, reloadSeconds }) => {
  const placement = PLACEMENTS[key];
  let model: Document;
  let clips: Record<string, ReturnType<typeof tracksOf>>;

  beforeAll(async () => {
    model = await read(key);
    clips = Object.fromEntries(
      model
        .getRoot()
        .listAnimations()
        .map((clip) => [clip.getName(), tracksOf(clip)]),
    );
  });

  function metresTravelled(clip: string, part: string): number {
    const tracks = clips[clip].filter(({ bone, path }) => bone === part && path === 'translation');
    return Math.max(...tracks.flatMap(({ keys, rest }) => keys.map((at) => distance(at, rest)))) * placement.scale;
  }

  it('has its clips, which work the action and change the magazine in the time of a reload', () => {
    expect(new Set(Object.keys(clips))).toEqual(new Set([idle, shot, reload]));
    expect(Math.max(...clips[reload].map(({ seconds }) => seconds))).toBeCloseTo(reloadSeconds, 3);
    expect(metresTravelled(shot, 'action')).toBeGreaterThan(0.03);
    expect(metresTravelled(reload, 'magazine')).toBeGreaterThan(0.3);
  });

  it('begins and ends every clip at rest, so that no change of clip jumps', () => {
    for (const { keys, rest } of Object.values(clips).flat()) {
      expect(distance(keys[0], rest)).toBeLessThan(1e-3);
      expect(distance(keys[keys.length - 1], rest)).toBeLessThan(1e-3);
    }
  });

  it('has its farthest point, the muzzle, on the mark two thirds down a phone', () => {
    const toCamera = placementMatrix(placement);
    const corners = cornersOf(model, placement.scale).map((corner) => corner.applyMatrix4(toCamera));
    const tip = corners.reduce((farthest, corner) => (corner.z < farthest.z ? corner : farthest));
    const pixelsPerMetre = 390 / (7 / 13) / -tip.z;
    // The point lies on the muzzle's rim, about 11 pixels from the bore.
    expect(distance([180 + tip.x * pixelsPerMetre, 390 - tip.y * pixelsPerMetre], [180, 520])).toBeLessThan(12);
  });

  it('keeps to its budget', () => {
    expect(cornersOf(model, 1).length / 3).toBeLessThanOrEqual(12_000);
    expect(statSync(pathOf(key)).size).toBeLessThanOrEqual(600 * 1024);
  });
});

describe('the targets', () => {
  it('draws the face of the plate over exactly the outline that can be hit', async () => {
    const corners = cornersOf(await read('range_target'), PLATE_SCALE);
    const isOnFace = ({ z }: Vector3) => Math.abs(z - PLATE_FACE_Z) < 1e-5;
    const areaOf = (polygon: number[][]) =>
      polygon.reduce((sum, [x, y], i) => {
        const [nextX, nextY] = polygon[(i + 1) % polygon.length];
        return sum + (x * nextY - nextX * y) / 2;
      }, 0);
    let painted = 0;
    for (let i = 0; i < corners.length; i += 3) {
      const triangle = corners.slice(i, i + 3);
      if (triangle.every(isOnFace)) painted += areaOf(triangle.map(({ x, y }) => [x, y]));
    }
    expect(painted).toBeCloseTo(areaOf(PLATE_OUTLINE), 4);
    const face = corners.filter(isOnFace);
    expect(PLATE_OUTLINE.filter((spot) => !face.some(({ x, y }) => distance(spot, [x, y]) < 1e-4))).toEqual([]);
  });

  it('fills the ellipse of the balloon, once turned, with nothing but its knot and ribbon outside', async () => {
    const [across, up] = BALLOON.radii;
    const corners = cornersOf(await read('balloon_target'), BALLOON_SCALE);
    const spots = corners.map(({ y, z }) => [z / across, (y - BALLOON_CENTRE_Y) / up]);
    expect(spots.filter(([u, w]) => Math.hypot(u, w) > 1.001 && (w > -0.98 || Math.abs(u) > 0.2))).toEqual([]);
    for (const edge of [
      [1, 0],
      [-1, 0],
      [0, 1],
      [0, -1],
    ]) {
      expect(Math.min(...spots.map((spot) => distance(spot, edge)))).toBeLessThan(0.001);
    }
  });
});
