/*
 * Checks the built model files of three first-person weapons, with one group of tests for each.
 * `beforeAll` reads a file once and flattens its clips into plain tracks, which the tests then
 * share without changing them. They hold the tracks and the mesh against fixed limits: clip names
 * and length, travel, rest at both ends, the muzzle's place on the screen, and size.
 */
import type { Animation, Root } from '@gltf-transform/core';
import { bytesOf, cornersOf, readModel } from '../builtFiles';
import { PLACEMENTS, placementMatrix } from './placements';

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

/**
 * Takes translations and quaternions alike. A missing rest value gives NaN, which fails the
 * comparisons below instead of passing them.
 */
const distance = (a: number[], b: number[]) => Math.hypot(...a.map((value, i) => value - b[i]));

describe.each([
  {
    key: 'shutter_fn502',
    idle: 'Armature|FN_Shot',
    shot: 'Armature|FN_Shot',
    reload: 'Armature|FN_ReloadFull',
    reloadSeconds: 2.6,
    reach: 0.9,
  },
  { key: 'm4', idle: 'M4_Idle', shot: 'M4_Shot', reload: 'M4_Reload', reloadSeconds: 3.7, reach: 1.16 },
  { key: 'snipper', idle: 'SNIP_Idle', shot: 'SNIP_Shot', reload: 'SNIP_Reload', reloadSeconds: 2.6, reach: 1.46 },
] as const)('the first-person $key', ({ key, idle, shot, reload, reloadSeconds, reach }) => {
  const placement = PLACEMENTS[key];
  const file = `shooting-sim/models/${key}.glb`;
  let model: Root;
  let clips: Record<string, ReturnType<typeof tracksOf>>;

  beforeAll(async () => {
    model = await readModel(file);
    clips = Object.fromEntries(model.listAnimations().map((clip) => [clip.getName(), tracksOf(clip)]));
  });

  // The farthest that a key lies from rest, not the length of the path. With no matching track the
  // maximum is -Infinity, and the test fails.
  function metresTravelled(clip: string, part: string): number {
    const tracks = clips[clip].filter(({ bone, path }) => bone === part && path === 'translation');
    return Math.max(...tracks.flatMap(({ keys, rest }) => keys.map((at) => distance(at, rest)))) * placement.scale;
  }

  it('has its clips, which work the action and change the magazine in the time of a reload', () => {
    // Where idle and shot are one clip, as in the first row, the expected set holds two names.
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
    // The camera looks along negative z, so the farthest corner has the least z.
    const tip = corners.reduce((farthest, corner) => (corner.z < farthest.z ? corner : farthest));
    // A wrong scale moves the muzzle along the line of sight, and hardly off the mark.
    expect(Math.abs(tip.z + reach)).toBeLessThan(0.01);
    // Half of a 780 pixel screen covers 7/13 of the depth: at 1.46 m that makes about 496 pixels
    // to a metre. The mark at 520 lies 130 pixels below the middle.
    const pixelsPerMetre = 390 / (7 / 13) / -tip.z;
    // The point lies on the muzzle's rim, about 11 pixels from the bore.
    expect(distance([180 + tip.x * pixelsPerMetre, 390 - tip.y * pixelsPerMetre], [180, 520])).toBeLessThan(12);
  });

  it('keeps to its budget', () => {
    expect(cornersOf(model, 1).length / 3).toBeLessThanOrEqual(12_000);
    expect(bytesOf(file).length).toBeLessThanOrEqual(600 * 1024);
  });
});
