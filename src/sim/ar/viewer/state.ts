/*
 * Holds the state that the viewer's scenes, gestures and sounds share, as small independent
 * stores. Components read them through the hooks, and code outside React uses the getters and
 * setters. The subject and the controls both start from the test subject, but nothing here ties
 * them together: whoever sets another subject must set its controls as well, and startingCtrl
 * gives the values for that.
 */
import { createStore } from '#/core/store';
import { createStoredStore, stored } from '#/core/stored';
import type { ArSource, Vector } from '#/platform/ar/contract';
import { STUDIO_PREF_KEY } from './constants';
import { type ArSubject, TEST_SUBJECT } from './subjects';

/** How the model stands, in metres and degrees. */
export interface ArCtrl {
  scale: number;
  /** From where the camera was at the placement. */
  distance: number;
  /** What `distance` was then. */
  placedDist: number;
  height: number;
  /**
   * Added to `faceYaw` for the heading at which the box is drawn.
   */
  rotY: number;
  /** The heading from the placed point to where the camera was. */
  faceYaw: number;
  playing: boolean;
  /** Counts the presentations. */
  nonce: number;
  clipIndex: number;
}

export type ModelStatus = 'loading' | 'ready' | 'error';
export type EffectId = 'portal';
export type FxReveal = 'idle' | 'model' | 'closing' | 'done';

export const startingCtrl = ({ scale0, dist0, height0 }: ArSubject): ArCtrl => ({
  scale: scale0,
  distance: dist0,
  placedDist: 0,
  height: height0,
  rotY: 0,
  faceYaw: 0,
  playing: true,
  nonce: 0,
  clipIndex: 0,
});

export const subjectStore = createStore(TEST_SUBJECT);
export const { use: useSubject, get: getSubject } = subjectStore;

export const ctrlStore = createStore(startingCtrl(TEST_SUBJECT));
export const { use: useCtrl, get: getCtrl, patch: setCtrl } = ctrlStore;

/** Null while the model is being downloaded. */
export const modelSrcStore = createStore<ArSource | null>(null);
export const useModelSrc = modelSrcStore.use;

export const statusStore = createStore<ModelStatus>('loading');
export const { use: useStatus, set: setStatus } = statusStore;

/** The point of the world on which the model was placed. */
export const tapWorldStore = createStore<Vector | null>(null);
export const { use: useTapWorld, get: getTapWorld } = tapWorldStore;
/**
 * Selects a boolean, so its users depend on whether there is a point and not on where it lies.
 */
export const usePlaced = () => tapWorldStore.useSelector((point) => point !== null);

export const revealedStore = createStore(false);
export const useRevealed = revealedStore.use;
export const reveal = () => revealedStore.set(true);

export const selectorNonceStore = createStore(0);
export const useSelectorNonce = selectorNonceStore.use;

/**
 * Kept as "1" or "0"; any other stored text reads as off.
 */
export const studioStore = createStoredStore(
  stored<boolean>(STUDIO_PREF_KEY, { parse: (text) => text === '1', format: (on) => (on ? '1' : '0') }),
);
export const useStudio = studioStore.use;

/**
 * Metres that the studio scene adds to the placed point while drawing, so the point itself stays
 * as it was.
 */
export const studioMoveStore = createStore<readonly [x: number, z: number]>([0, 0]);
export const useStudioMove = studioMoveStore.use;

export const studioYawStore = createStore(0);
export const useStudioYaw = studioYawStore.use;

export const fxStore = createStore<EffectId | null>(null);
export const useFx = fxStore.use;

export const fxRevealStore = createStore<FxReveal>('idle');
export const useFxReveal = fxRevealStore.use;

export const { use: useStoryIdx, get: getStoryIdx, set: setStoryIdx } = createStore(0);

/**
 * An index past the end gives the last story: with three stories, 5 gives the one at 2. An empty
 * list looks up -1 and a subject without an asset has no list, so both give undefined.
 */
export const chosenStory = ({ asset }: ArSubject, index: number) =>
  asset?.stories[Math.min(index, asset.stories.length - 1)];
