import { useCallback, useImperativeHandle, useLayoutEffect, useState } from 'react';
import { type LayoutRectangle, PixelRatio, StyleSheet, View } from 'react-native';
import type { Canvas, NavigatorProps } from '#/platform/ar/contract';
import { Surface } from '#/platform/ar/surface';
import { startPainting } from './painter';
import { World, WorldContext } from './world';

/** The GL context lives only as long as this does: a closed view holds nothing on the GPU. */
function Picture({ world, onError }: { world: World; onError: NavigatorProps['onUnavailable'] }) {
  const [canvas, setCanvas] = useState<Canvas>();
  const onDrag = useCallback(
    (dx: number, dy: number) => world.gaze.drag(dx * world.lens.radiansPerDp, dy * world.lens.radiansPerDp),
    [world],
  );
  const onTap = useCallback((x: number, y: number) => world.tap(x, y), [world]);
  useLayoutEffect(() => world.gaze.reset(), [world]);
  useLayoutEffect(() => {
    try {
      return canvas && startPainting(world, canvas, onError);
    } catch (error) {
      onError(error);
    }
  }, [world, canvas, onError]);
  return <Surface onCanvas={setCanvas} onError={onError} onDrag={onDrag} onTap={onTap} />;
}

export function ArNavigator({ ref, active, zoom, steeredPitch, onSize, onUnavailable, children }: NavigatorProps) {
  const [world] = useState(() => new World());
  const [layout, setLayout] = useState<LayoutRectangle>();

  useImperativeHandle(
    ref,
    () => ({
      async project(point) {
        const { x, y } = world.lens.project(point);
        return { x: x * PixelRatio.get(), y: y * PixelRatio.get() };
      },
      // Its one floor is always there.
      resetAnchors() {},
      startRecording: () => Promise.reject(new Error('Filming is unavailable')),
      stopRecording: () => Promise.reject(new Error('Nothing is being filmed')),
    }),
    [world],
  );
  useLayoutEffect(() => {
    if (layout) world.lens.set(layout.width, layout.height, zoom);
    world.stale = true;
  }, [world, layout, zoom]);
  useLayoutEffect(() => {
    if (layout) onSize?.(layout);
  }, [layout, onSize]);
  useLayoutEffect(() => world.gaze.steer(steeredPitch), [world, steeredPitch]);

  return (
    <View
      style={StyleSheet.absoluteFill}
      // A hidden view reports no size.
      onLayout={({ nativeEvent }) => nativeEvent.layout.height > 0 && setLayout(nativeEvent.layout)}
    >
      {active && layout && <Picture world={world} onError={onUnavailable} />}
      <WorldContext value={world}>{children}</WorldContext>
    </View>
  );
}
