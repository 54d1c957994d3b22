/*
 * Ties a scene and its nodes to the world. The scene centres the gaze, then passes the world's
 * poses and light on to its callbacks. A node gets a place that its children find by context, and
 * a named animation drives that place from the frame loop.
 */
import { useEffect, useEffectEvent, useImperativeHandle, useLayoutEffect } from 'react';
import { type CameraPose, type NodeProps, type SceneProps, TRACKING_NORMAL } from '#/platform/ar/contract';
import { animationNamed, durationOf, valuesAt } from './nodeAnimation';
import type { Placed } from './placed';
import { ParentContext, usePlaced } from './usePlaced';
import { useWorld } from './world';

/** The reason that goes with a tracking state when nothing is amiss. */
const NO_REASON = 1;

export function ArScene({ ref, onCameraUpdate, onTrackingUpdated, onAmbientLight, children }: SceneProps) {
  const world = useWorld();
  useImperativeHandle(ref, () => ({ getCameraPose: async () => world.gaze.pose() }), [world]);

  // As effect events these stay out of the dependencies below. Otherwise a new callback would
  // centre the gaze again in mid-scene.
  const reportPose = useEffectEvent((pose: CameraPose) => onCameraUpdate?.(pose));
  const reportTracking = useEffectEvent(() => onTrackingUpdated?.(TRACKING_NORMAL, NO_REASON));
  const reportLight = useEffectEvent((intensity: number) => onAmbientLight?.({ intensity }));
  useEffect(() => {
    // The sky's picture has a side that belongs downrange, so a new scene begins where the player looks.
    world.gaze.centre();
    reportTracking();
    world.onPose = (pose) => reportPose(pose);
    world.onLight = (intensity) => reportLight(intensity);
    return () => {
      world.onPose = undefined;
      world.onLight = undefined;
    };
  }, [world]);
  return children;
}

function useAnimation(placed: Placed, name: string | undefined): void {
  const world = useWorld();
  useLayoutEffect(() => {
    const drive = (driven: Placed['driven']) => {
      placed.driven = driven;
      placed.place();
    };
    if (name === undefined) return drive({});

    const steps = animationNamed(name);
    const totalMs = durationOf(steps);
    // Taken once, so each frame is worked out from the same start and errors do not add up.
    const start = placed.values;
    let elapsedMs = 0;
    drive(valuesAt(steps, start, 0));
    const stop = world.onFrame((ms) => {
      // Read on each frame, so pausing, looping or a new callback takes effect without a restart.
      // A pause leaves the elapsed time as it is.
      const { run = true, loop, onFinish } = placed.props.animation ?? {};
      if (!run) return false;
      // A loop carries the excess over: 950 ms plus 100 in a run of 1000 gives 50, so it does not
      // reach the finish below.
      elapsedMs = loop ? (elapsedMs + ms) % totalMs : elapsedMs + ms;
      drive(valuesAt(steps, start, elapsedMs));
      if (elapsedMs >= totalMs) {
        // The last values stay driven after this. The effect's cleanup calls stop again, so it has
        // to bear a second call.
        stop();
        onFinish?.();
      }
      return true;
    });
    return stop;
  }, [world, placed, name]);
}

export function ArNode(props: NodeProps) {
  const placed = usePlaced('node', props);
  useAnimation(placed, props.animation?.name);
  return <ParentContext value={placed}>{props.children}</ParentContext>;
}
