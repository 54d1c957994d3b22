import * as ReactNative from 'react-native';

// Gone from React Native and its types, but what the browser's lists schedule their work with.
const { InteractionManager } = ReactNative as unknown as { InteractionManager: { setDeadline(ms: number): void } };

/** Half a frame. */
const SLICE_MS = 8;

/**
 * A list draws its next rows when the browser calls itself idle, which after a fling it may not do until the next
 * touch: the list then ends where it isn't over. With a deadline that work runs on a timer.
 */
export function keepListsDrawing(): void {
  InteractionManager.setDeadline(SLICE_MS);
}
