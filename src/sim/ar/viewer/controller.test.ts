import { log } from '#/core/diagnostics/log';
import { closeStage } from '#/core/navigation/stage';
import type { CameraPose } from '#/platform/ar/contract';
import { cache } from '#/platform/storage/files';
import { secureStorage } from '#/platform/storage/secureStorage';
import { sceneRef } from '#/sim/ar/handles';
import { watchForReveal } from './autoReveal';
import { beginStory, openArAsset, openArTest } from './controller';
import { downloadModel } from './modelFiles';
import { enterStudio, exitStudio, forceFloor, nudge, panStudio } from './placement';
import { getCtrl, getTapWorld, modelSrcStore, revealedStore, statusStore, studioMoveStore } from './state';
import { storyState } from './story/player';
import { saveLocalStory } from './story/scripts';
import { beginStudioGesture } from './studioGesture';
import { loadArCalibration, saveArCalibration } from './subjects';
import { sampleAsset } from './testing/sampleAsset';

jest.mock('#/platform/ar/sceneKit', () => ({ forget: jest.fn() }));

const pass = (ms = 0) => jest.advanceTimersByTimeAsync(ms);

function holdCamera(position: CameraPose['position'], forward: CameraPose['forward']): void {
  sceneRef.current = { getCameraPose: async () => ({ position, forward, up: [0, 1, 0], rotation: [0, 0, 0] }) };
}

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(cache, 'download').mockImplementation((url, path) => cache.writeText(path, url));
  exitStudio();
});
afterEach(() => jest.useRealTimers());

test('a change that is not saved yet stays with its own subject, and out of the studio', async () => {
  openArAsset(sampleAsset({ key: 'a b/c' }));
  nudge({ rotY: 45 });
  openArTest();
  nudge({ scale: 95 });
  void enterStudio();
  nudge({ rotY: 180 });
  await pass(1000);
  expect(await secureStorage.get('halvorex.ar.cal.a_b_c')).toBe('{"scale":1,"distance":0,"height":0,"rotY":45}');
  expect(await loadArCalibration('airsofter')).toMatchObject({ scale: 95, rotY: 0 });
});

test.each([
  [5, { scale: 5, height: 0.3, rotY: 30, distance: 0 }, true],
  [5.01, { scale: 1, height: 0, rotY: 0 }, false],
  [0.19, { scale: 1 }, false],
])('a saved scale of %d times its own gives %j', async (scale, ctrl, kept) => {
  await saveArCalibration('crate', { scale, distance: 9, height: 0.3, rotY: 30 });
  openArAsset(sampleAsset());
  await pass();
  expect(getCtrl()).toMatchObject(ctrl);
  expect((await loadArCalibration('crate')) !== null).toBe(kept);
});

test('of two downloads of one model, the older one changes nothing however late it ends', async () => {
  jest.spyOn(cache, 'download').mockImplementationOnce(async (_, path) => {
    await cache.writeText(path, 'half');
    await new Promise((resolve) => setTimeout(resolve, 500));
    await cache.appendText(path, ' and stale');
  });
  const file = 'ar-https___models_example_crate_glb.glb';
  openArAsset(sampleAsset());
  openArAsset(sampleAsset());
  await pass(500);
  expect(modelSrcStore.get()).toEqual({ uri: await cache.url(file) });
  expect(await cache.readText(file)).toBe(sampleAsset().model_url);
  for (const [, path] of jest.mocked(cache.download).mock.calls) expect(await cache.exists(path)).toBe(false);
});

test("a failed download is told without the address's query", async () => {
  const url = 'https://models.example/crate.glb?signature=secret';
  const download = jest.spyOn(cache, 'download').mockRejectedValue(new Error('Download failed with status 403'));
  const logged = jest.spyOn(log, 'error');
  openArAsset(sampleAsset({ model_url: url }));
  await pass();
  expect([statusStore.get(), logged.mock.lastCall?.[0]]).toEqual(['error', 'artest.download']);
  await expect(downloadModel(url)).rejects.toThrow(/^HTTP 403 for https:\/\/models.example\/crate.glb$/);
  download.mockRejectedValue(new Error(`No route to ${url}`));
  await expect(downloadModel(url)).rejects.toThrow(/crate.glb$/);
});

test('the forced floor lies ahead of the camera, and the model faces it', async () => {
  holdCamera([1, 1.4, 2], [0.6, -0.8, 0]);
  await forceFloor();
  await pass();
  expect(getTapWorld()).toEqual([3.5, 0, 2]);
  expect(getCtrl()).toMatchObject({ faceYaw: -90, distance: 2.5, placedDist: 2.5 });
  for (let tick = 0; tick < 60; tick++) panStudio(1, 0.5, -90);
  expect(studioMoveStore.get()).toEqual([-1.6, expect.closeTo(-0.9)]);
});

test('a second finger starts the pinch from the scale of that moment', () => {
  const spread = (dp: number) => [0, dp].map((pageX) => ({ pageX, pageY: 0 }));
  openArAsset(sampleAsset({ initial_scale: 2 }));
  const move = beginStudioGesture([]);
  move([], -20);
  move(spread(100), -20);
  move(spread(150), -20);
  expect(getCtrl()).toMatchObject({ rotY: 350, scale: 3 });
  move(spread(0), -20);
  expect(getCtrl().scale).toBe(0.001);
});

test("the device's own script stands in for a story, which ends in the studio and with the stage", async () => {
  const story = { key: 'intro', is_default: true, loop: false, audios: [], beats: [{ text: 'Server' }] };
  openArAsset(sampleAsset({ stories: [story] }));
  await saveLocalStory('crate:intro', { version: 1, loop: false, beats: [] });
  await beginStory();
  expect(storyState().caption).toBe('Server');
  closeStage();
  expect(storyState().running).toBe(false);

  openArAsset(sampleAsset({ stories: [story] }));
  await secureStorage.set('halvorex.ar.story.crate_intro', '{"beats":[{"text":"Own"}]}');
  await beginStory();
  expect(storyState().caption).toBe('Own');
  void enterStudio();
  expect(storyState().running).toBe(false);
});

test('only an unbroken look at the prism reveals the model by itself', async () => {
  openArTest();
  holdCamera([0, 1.4, 0], [0, 0, -1]);
  await forceFloor();
  watchForReveal();
  await pass(1000);
  holdCamera([0, 1.4, 0], [1, 0, -1]);
  await pass(200);
  holdCamera([0, 1.4, 0], [0, 0, -1]);
  await pass(1000);
  expect(revealedStore.get()).toBe(false);
  await pass(200);
  expect(revealedStore.get()).toBe(true);
});
