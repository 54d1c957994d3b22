/** @jest-environment jsdom */
import { AnimationClip, Group, NumberKeyframeTrack } from 'three';
import { cache } from '#/platform/storage/files';
import { renderScene } from '#/platform/testing/renderScene';
import { openArAsset, openArTest } from '#/sim/ar/viewer/controller';
import { setFx } from '#/sim/ar/viewer/effects';
import { enterStudio, exitStudio, onPlaced } from '#/sim/ar/viewer/placement';
import { PortalWormhole } from '#/sim/ar/viewer/portal/PortalWormhole';
import { getTapWorld, reveal } from '#/sim/ar/viewer/state';
import { startStory, storyState } from '#/sim/ar/viewer/story/player';
import { sampleAsset } from '#/sim/ar/viewer/testing/sampleAsset';
import { audio } from '#/sim/audio/bus';
import * as catalogue from '#/sim/registry/arAssets';
import { StudioDressing } from './StudioDressing';
import { ViewerScene } from './ViewerScene';

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(audio, 'acquire').mockReturnValue(null);
});
afterEach(() => jest.useRealTimers());

test.each([
  ['on its own', () => {}],
  ['out of the portal', () => setFx('portal')],
])('beats that name the same clip play it again, also with the subject %s', async (_, arrive) => {
  // The clip lasts 0.2 seconds, so each advance of 250 ms below leaves room for one full play.
  const wave = new AnimationClip('idle', 0.2, [new NumberKeyframeTrack('.position[x]', [0, 0.2], [0, 1])]);
  openArTest();
  arrive();
  await onPlaced([0, 0, -2]);
  reveal();
  const scene = await renderScene(<ViewerScene />, {
    loadModel: async () => ({ scene: new Group(), animations: [wave] }),
  });
  // All three beats wait for the end of the same clip. The index can reach 2 only if the clip
  // played again for the second beat, which is what fails when the engine sees an unchanged name.
  const beats = Array(3).fill({ clip: 'idle', advance: 'clip_end' });
  await scene.act(() => startStory({ version: 1, loop: false, beats }, { clipNames: ['idle'], audioUrls: new Map() }));
  for (const beatIndex of [1, 2]) {
    await scene.advance(250);
    expect(storyState().beatIndex).toBe(beatIndex);
  }
});

test('a room that does not load gives way to the backdrop', async () => {
  // The loader's rejection reaches the room's onError, which swaps the model for the image.
  const scene = await renderScene(<StudioDressing />, { loadModel: () => Promise.reject(new Error('broken')) });
  expect([scene.all('model').length, scene.all('image').length]).toEqual([0, 1]);
});

// The three spaces in the second name check that the profile's pattern takes any run of
// separators.
test.each([
  ['Springtail', 0],
  ['flying   eye', 0.4],
])('the %s comes from the depth of the tunnel to the mouth, %d m above the floor', async (name, height) => {
  // An empty catalogue has no wormhole, so no door is drawn and the first model in the scene is
  // the creature.
  jest.spyOn(catalogue, 'arAssets').mockResolvedValue([]);
  jest.spyOn(cache, 'download').mockImplementation((url, path) => cache.writeText(path, url));
  openArAsset(sampleAsset({ name }));
  await onPlaced([0, 0, -2]);
  const scene = await renderScene(<PortalWormhole phase="model" />);
  await scene.advance(50);
  expect(scene.all('model')[0].position[2]).toBeLessThan(-1);
  // At the mouth the pose's depth cancels the tunnel's offset, which leaves 0. The walker ends at
  // 630 degrees, straight below the axis, so its radius cancels the tunnel's lift. The flyer stays
  // on the axis, and the 0.4 is its profile's mouth radius for a creature of 1 m.
  await scene.advance(4600);
  expect(scene.all('model')[0].position).toEqual([0, height, 0].map((metres) => expect.closeTo(metres)));

  // Placed anew after its trip, it is still out of the tunnel.
  await scene.show(<PortalWormhole key="again" phase="done" />);
  // The new key mounts a fresh component whose own progress is 0, so this position has to come
  // from the phase.
  expect(scene.all('model')[0].position).toEqual([0, height, 0].map((metres) => expect.closeTo(metres)));
});

test("the portal keeps its door after the wormhole's own model was opened in the viewer", async () => {
  const wormhole = sampleAsset({ key: 'wormhole_concept' });
  // Counts the moves, so each finished download gives the file another address.
  let address = 0;
  jest.spyOn(catalogue, 'arAssets').mockResolvedValue([wormhole]);
  jest.spyOn(cache, 'download').mockImplementation((url, path) => cache.writeText(path, url));
  // As in a browser, where the address of a file ends when another takes its place.
  jest.spyOn(cache, 'move').mockImplementation(async () => void address++);
  jest.spyOn(cache, 'url').mockImplementation(async () => `blob:${address}`);
  // In the idle phase the creature is left out, so the first model is the door.
  const scene = await renderScene(<PortalWormhole phase="idle" />);
  await scene.advance(10);
  expect(scene.all('model')[0].props.source).toEqual({ uri: 'blob:1' });
  // Opening the asset downloads the same model under the same cache name, and the second move
  // makes the address blob:2. The door follows because it looks its file up in the shared map.
  await scene.act(() => openArAsset(wormhole));
  await scene.advance(10);
  expect(scene.all('model')[0].props.source).toEqual({ uri: 'blob:2' });
});

test('the studio stands before the eye however late its scene comes, and stays when an effect is chosen', async () => {
  const ahead = [0, 0.1, -2.5].map((metres) => expect.closeTo(metres));
  void enterStudio();
  // Placing the model awaits the camera's pose, so this lets the placement finish before the scene
  // is mounted.
  await jest.advanceTimersByTimeAsync(100);
  const scene = await renderScene(<ViewerScene />);
  expect(getTapWorld()).toEqual(ahead);
  await scene.act(() => setFx('portal'));
  expect(getTapWorld()).toEqual(ahead);
  // Leaving the studio takes the model off its spot, so the stored point goes back to null.
  await scene.act(exitStudio);
  expect(getTapWorld()).toBeNull();
});
