/*
 * Hosts a scene in a React Native view. One World lasts as long as the navigator, while the canvas
 * that paints it and the camera feed come and go with the props. The layout and zoom set the lens,
 * the surface passes drags and taps to the world, and the children reach the world by context.
 * Changes to the lens or the backdrop mark the world as stale.
 */
import { useCallback, useImperativeHandle, useLayoutEffect, useState } from 'react';
import { type LayoutRectangle, PixelRatio, StyleSheet, View } from 'react-native';
import { CameraFeed } from '#/platform/ar/cameraFeed';
import type { CameraFeedProps, Canvas, NavigatorProps } from '#/platform/ar/contract';
import { Surface } from '#/platform/ar/surface';
import { startPainting } from './painter';
import { useFilming } from './useFilming';
import { World, WorldContext } from './world';

/** The GL context lives only as long as this does: a closed view holds nothing on the GPU. */
function Picture({ world, onError }: { world: World; onError: NavigatorProps['onUnavailable'] }) {
  const [canvas, setCanvas] = useState<Canvas>();
  // The scale is read at the time of the drag, so it follows the zoom: at a magnification of 4 the
  // same finger movement turns the view a quarter as far.
  const onDrag = useCallback(
    (dx: number, dy: number) => world.gaze.drag(dx * world.lens.radiansPerDp, dy * world.lens.radiansPerDp),
    [world],
  );
  const onTap = useCallback((x: number, y: number) => world.tap(x, y), [world]);
  // Each newly opened picture starts level along -Z, and the next sensor reading is centred
  // afresh. A steered pitch outlives the reset.
  useLayoutEffect(() => world.gaze.reset(), [world]);
  useLayoutEffect(() => {
    world.canvas = canvas;
    return () => {
      world.canvas = undefined;
    };
  }, [world, canvas]);
  // What startPainting returns becomes the cleanup of this effect, and without a canvas nothing
  // starts. A throw goes to onError, as React would otherwise pass it to an error boundary or
  // unmount the tree.
  useLayoutEffect(() => {
    try {
      return canvas && startPainting(world, canvas, onError);
    } catch (error) {
      onError(error);
    }
  }, [world, canvas, onError]);
  return <Surface onCanvas={setCanvas} onError={onError} onDrag={onDrag} onTap={onTap} />;
}

function Room({ world, ...feed }: { world: World } & Pick<CameraFeedProps, 'zoom' | 'onError'>) {
  useLayoutEffect(() => {
    const setBehind = (behind: boolean) => {
      world.backdrop.behindSurface = behind;
      world.stale = true;
    };
    setBehind(true);
    return () => setBehind(false);
  }, [world]);
  const show = (video: HTMLVideoElement | null) => {
    world.backdrop.show(video);
    world.stale = true;
  };
  return <CameraFeed {...feed} onFrame={show} onLight={(intensity) => world.onLight?.(intensity)} />;
}

export function ArNavigator(props: NavigatorProps) {
  const { ref, active, seeThrough, zoom, steeredPitch, onSize, onCameraError, onUnavailable, children } = props;
  // Kept apart from Picture, so the world and the children mounted in it outlast a closed canvas.
  const [world] = useState(() => new World());
  const [layout, setLayout] = useState<LayoutRectangle>();
  const [filming, recorder] = useFilming(world);

  useImperativeHandle(
    ref,
    () => ({
      // The lens answers in dp and without zoom, the caller gets physical pixels: 219 by 520 dp at
      // a pixel ratio of 3 become 657 by 1560.
      async project(point) {
        const { x, y } = world.lens.project(point);
        return { x: x * PixelRatio.get(), y: y * PixelRatio.get() };
      },
      // Its one floor is always there.
      resetAnchors() {},
      ...recorder,
    }),
    [world, recorder],
  );
  useLayoutEffect(() => {
    if (layout) world.lens.set(layout.width, layout.height, zoom);
    world.stale = true;
  }, [world, layout, zoom]);
  useLayoutEffect(() => {
    if (layout) onSize?.(layout);
  }, [layout, onSize]);
  useLayoutEffect(() => world.gaze.steer(steeredPitch), [world, steeredPitch]);

  // Filming keeps the picture mounted after `active` has fallen, but not the camera feed.
  return (
    <View
      style={StyleSheet.absoluteFill}
      // A hidden view reports no size.
      onLayout={({ nativeEvent }) => nativeEvent.layout.height > 0 && setLayout(nativeEvent.layout)}
    >
      {active && seeThrough && <Room world={world} zoom={zoom} onError={(error) => onCameraError?.(error)} />}
      {(active || filming) && layout && <Picture world={world} onError={onUnavailable} />}
      <WorldContext value={world}>{children}</WorldContext>
    </View>
  );
}
