/*
 * Renders the AR scene, the sky and the plane selector, and connects them through the session.
 * Viro's callbacks write pose, tracking and anchors into the session before passing them on, so a
 * scene or selector mounted later can catch up from there. The sky reports to its scene through a
 * context, and when it goes, the scene is replaced under a new key.
 */
import { Viro360Image, type ViroAnchor, ViroARPlaneSelector, ViroARScene } from '@reactvision/react-viro';
import { createContext, use, useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import {
  type CameraPose,
  type PlaneSelectorProps,
  type SceneProps,
  type SkyProps,
  TRACKING_NORMAL,
} from '#/platform/ar/contract';
import { errorsTo, sourceOf } from './props';
import { useSessionContext } from './session';

/** ARCore's world begins where the camera is. Before its first frame Viro would answer with zeros. */
const FIRST_POSE: CameraPose = { position: [0, 0, 0], rotation: [0, 0, 0], forward: [0, 0, -1], up: [0, 1, 0] };

const SkyShownContext = createContext<(shown: boolean) => void>(() => {});

/** A sky that is unmounted stays in the camera picture's place for as long as its scene lives, so the scene goes too. */
function useSceneKey() {
  const [skyShown, setSkyShown] = useState(false);
  const [scene, setScene] = useState({ key: 0, skyShown });
  // Setting state during render makes React render again before the children, so the old key isn't
  // committed with the new state. Showing a sky keeps key 0; removing it gives key 1. One sky
  // replacing another in the same commit ends with true again, and the scene stays.
  if (scene.skyShown !== skyShown) setScene({ key: skyShown ? scene.key : scene.key + 1, skyShown });
  return [scene.key, setSkyShown] as const;
}

/** It always looks for level planes, whatever `findsPlanes` says: ARCore's tracking holds on to them too. */
export function ArScene({ ref, onCameraUpdate, onTrackingUpdated, onAmbientLight, children }: SceneProps) {
  const { session } = useSessionContext();
  const scene = useRef<ViroARScene>(null);
  const [key, setSkyShown] = useSceneKey();

  useImperativeHandle(ref, () => ({
    async getCameraPose() {
      // `hasPose` belongs to the session, so a scene that is rebuilt under a new key doesn't fall
      // back to the first pose.
      if (!scene.current || !session.hasPose) return FIRST_POSE;
      return (await scene.current.getCameraOrientationAsync()) as unknown as CameraPose;
    },
  }));
  const reportTracking = useEffectEvent(() => onTrackingUpdated?.(...session.tracking));
  // Viro won't repeat a state that was reached before this scene mounted, so the stored one is
  // told once on mounting.
  useEffect(() => reportTracking(), []);

  // Found and updated anchors share this path: the map replaces an entry with the same id, and the
  // selector, if one is mounted, gets the newest version.
  function keep(anchor: ViroAnchor): void {
    session.anchors.set(anchor.anchorId, anchor);
    session.selector?.handleAnchorFound(anchor);
  }
  return (
    <ViroARScene
      key={key}
      ref={scene}
      anchorDetectionTypes={['PlanesHorizontal']}
      onCameraTransformUpdate={({ position, rotation, forward, up }) => {
        session.hasPose = true;
        onCameraUpdate?.({ position, rotation, forward, up });
      }}
      onTrackingUpdated={(state, reason) => {
        session.tracking = [state, reason];
        // Normal tracking ends the start watch, which removes `onTracks` itself, so later calls
        // find nothing to do.
        if (state === TRACKING_NORMAL) session.onTracks?.();
        onTrackingUpdated?.(state, reason);
      }}
      onAmbientLightUpdate={onAmbientLight}
      onAnchorFound={keep}
      onAnchorUpdated={keep}
      onAnchorRemoved={(anchor) => {
        if (!anchor) return;
        session.anchors.delete(anchor.anchorId);
        session.selector?.handleAnchorRemoved(anchor);
      }}
    >
      <SkyShownContext value={setSkyShown}>{children}</SkyShownContext>
    </ViroARScene>
  );
}

export function ArSky({ source, yaw = 0, onError }: SkyProps) {
  const setShown = use(SkyShownContext);
  useEffect(() => {
    setShown(true);
    return () => setShown(false);
  }, [setShown]);
  return <Viro360Image source={sourceOf(source)} rotation={[0, yaw, 0]} onError={errorsTo(onError)} />;
}

export function ArPlaneSelector({ minSize, onSelect }: PlaneSelectorProps) {
  const { session } = useSessionContext();
  const selector = useRef<ViroARPlaneSelector>(null);
  // Refs are set before effects run, so the selector is there to receive the anchors found before
  // it mounted. Later ones reach it through `session.selector`, until the cleanup takes it out.
  useEffect(() => {
    session.selector = selector.current;
    for (const anchor of session.anchors.values()) session.selector?.handleAnchorFound(anchor);
    return () => {
      session.selector = null;
    };
  }, [session]);
  return (
    <ViroARPlaneSelector
      ref={selector}
      alignment="Horizontal"
      minWidth={minSize}
      minHeight={minSize}
      onPlaneSelected={(plane, tapped) => onSelect(tapped ?? plane.position)}
    />
  );
}
