/*
 * Puts a subject on the AR stage and plays its stories. Opening goes through `present`, which
 * resets the stores in one batch under a new nonce, then lets the model download and the restoring
 * of a saved placement finish in their own time. Both compare the nonce after waiting, so whatever
 * was started for an earlier subject writes nothing over the current one. Loading the module also
 * subscribes to the studio and story stores and ties the closing of the stage to `stopStory`.
 */
import { logError } from '#/core/diagnostics/log';
import { isStageOpen, onStageClose, openStage } from '#/core/navigation/stage';
import { batch } from '#/core/store';
import type { ArAsset } from '#/sim/registry/arAssets';
import { USE_PLANE_ANCHOR } from './constants';
import { resetFxReveal } from './effects';
import { downloadModel } from './modelFiles';
import { establishStudio, rearm, savePendingPlacement } from './placement';
import {
  chosenStory,
  ctrlStore,
  fxStore,
  getCtrl,
  getStoryIdx,
  getSubject,
  modelSrcStore,
  setCtrl,
  setStatus,
  setStoryIdx,
  startingCtrl,
  studioStore,
  subjectStore,
} from './state';
import { startStory, stopStory, storyStore } from './story/player';
import { audioUrlMap, demoStory, loadLocalStory } from './story/scripts';
import { type ArSubject, assetSubject, clearArCalibration, loadArCalibration, TEST_SUBJECT } from './subjects';

/** A saved scale further than this factor from the subject's own was meant for another model of the same key. */
const SCALE_TOLERANCE = 5;

/**
 * A subject without an asset has its source set at once. Otherwise the source stays null until the
 * download ends, so the previous model is not kept under the new subject. A failure after another
 * subject was opened is dropped without status or log.
 */
async function resolveModel({ source, asset }: ArSubject, isCurrent: () => boolean): Promise<void> {
  setStatus('loading');
  modelSrcStore.set(asset ? null : source);
  if (!asset) return;
  try {
    const local = await downloadModel(asset.model_url, isCurrent);
    if (isCurrent()) modelSrcStore.set(local);
  } catch (error) {
    if (!isCurrent()) return;
    setStatus('error');
    logError('artest.download', error);
  }
}

async function restorePlacement({ key, scale0 }: ArSubject, isCurrent: () => boolean): Promise<void> {
  await studioStore.load();
  if (studioStore.get()) return isCurrent() ? establishStudio() : undefined;
  const saved = await loadArCalibration(key);
  // Studio mode may have been turned on while the calibration was loading, hence the second look
  // at it.
  if (!saved || !isCurrent() || studioStore.get()) return;
  // With `scale0` 2, a saved 10 gives 5 and is kept, while 12 gives 6 and is cleared. A `scale0`
  // of 0 gives 1, which accepts any saved scale.
  const ratio = scale0 > 0 ? saved.scale / scale0 : 1;
  if (ratio < 1 / SCALE_TOLERANCE || ratio > SCALE_TOLERANCE) return clearArCalibration(key);
  const { distance, ...pose } = saved;
  setCtrl(USE_PLANE_ANCHOR ? pose : saved);
}

function present(subject: ArSubject): void {
  // Comes first, while the stores still hold the previous subject and its controls.
  savePendingPlacement();
  const nonce = getCtrl().nonce + 1;
  const isCurrent = () => getCtrl().nonce === nonce;
  batch(() => {
    fxStore.set(null);
    resetFxReveal();
    stopStory();
    setStoryIdx(0);
    subjectStore.set(subject);
    rearm({ revealed: false });
    ctrlStore.set({ ...startingCtrl(subject), distance: USE_PLANE_ANCHOR ? 0 : subject.dist0, nonce });
    openStage('asset');
    // Runs synchronously up to its first await, so the loading status and the model source change
    // within this batch.
    void resolveModel(subject, isCurrent);
  });
  void restorePlacement(subject, isCurrent);
}

export const openArAsset = (asset: ArAsset) => present(assetSubject(asset));
export const openArTest = () => present(TEST_SUBJECT);

/** The chosen story, in the device's own version if there is one. A subject without stories shows its clips in turn. */
export async function beginStory(): Promise<void> {
  const subject = getSubject();
  const story = chosenStory(subject, getStoryIdx());
  const context = { clipNames: subject.clips, audioUrls: audioUrlMap(story) };
  if (!story) return startStory(demoStory(subject.clips, []), context);
  const own = await loadLocalStory(`${subject.key}:${story.key}`);
  // Loading took time: the story starts only if the same subject is still on an open stage.
  if (getSubject() !== subject || !isStageOpen()) return;
  startStory(own ?? { version: 1, loop: story.loop, beats: story.beats }, context);
}

function keepStoriesOutOfStudio(): void {
  if (studioStore.get() && storyStore.get().running) stopStory();
}

studioStore.subscribe(keepStoriesOutOfStudio);
storyStore.subscribe(keepStoriesOutOfStudio);
onStageClose(stopStory);
