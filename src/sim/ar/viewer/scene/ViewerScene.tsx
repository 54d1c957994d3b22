import { useEffect } from 'react';
import { ArAmbientLight, ArDirectionalLight, ArNode, ArPlaneSelector, ArScene } from '#/platform/ar/sceneKit';
import { sceneRef } from '#/sim/ar/handles';
import { USE_PLANE_ANCHOR } from '#/sim/ar/viewer/constants';
import { prismEligible } from '#/sim/ar/viewer/measures';
import { forceFloor, onPlaced } from '#/sim/ar/viewer/placement';
import { PortalWormhole } from '#/sim/ar/viewer/portal/PortalWormhole';
import {
  useFx,
  useFxReveal,
  useRevealed,
  useSelectorNonce,
  useStudio,
  useStudioMove,
  useStudioYaw,
  useSubject,
  useTapWorld,
} from '#/sim/ar/viewer/state';
import { storyStore } from '#/sim/ar/viewer/story/player';
import { ModelObject } from './ModelObject';
import { PrismBox, RevealOrb } from './prism';
import { StudioDressing, warmStudio } from './StudioDressing';

const WHITE = '#ffffff';
const LEAST_PLANE_M = 0.3;

function StudioScene() {
  const point = useTapWorld();
  const [x, z] = useStudioMove();
  const yaw = useStudioYaw();
  const selectorNonce = useSelectorNonce();
  // Only a mounted scene knows where the eye is, and an engine may turn the world for it.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the studio has no planes to offer when the model is taken off the floor
  useEffect(() => void forceFloor(), [selectorNonce]);
  return (
    <ArScene ref={sceneRef}>
      <ArAmbientLight color={WHITE} intensity={600} />
      <ArDirectionalLight color={WHITE} intensity={1200} direction={[0, -1, 0.25]} />
      {point && (
        <ArNode position={[point[0] + x, point[1], point[2] + z]} rotation={[0, yaw, 0]}>
          <StudioDressing />
          <ModelObject anchored />
        </ArNode>
      )}
    </ArScene>
  );
}

function RoomLights() {
  return (
    <>
      <ArAmbientLight color={WHITE} intensity={400} />
      <ArDirectionalLight color={WHITE} intensity={900} direction={[0, -1, -0.4]} />
    </>
  );
}

function PlacedSubject() {
  const fx = useFx();
  const phase = useFxReveal();
  const revealed = useRevealed();
  const telling = storyStore.useSelector((story) => story.running);
  const hidden = prismEligible(useSubject()) && !revealed;
  // What came out of the portal keeps to one clip, and a story waits for its clips to end.
  if (fx === 'portal' && !telling) return <PortalWormhole phase={phase} />;
  return (
    <>
      {hidden && <PrismBox />}
      {hidden && <RevealOrb />}
      <ModelObject anchored hidden={hidden} />
    </>
  );
}

function PlaneScene() {
  const point = useTapWorld();
  const selectorNonce = useSelectorNonce();
  return (
    <ArScene ref={sceneRef} findsPlanes>
      <RoomLights />
      {point ? (
        <ArNode position={point}>
          <PlacedSubject />
        </ArNode>
      ) : (
        <ArPlaneSelector key={selectorNonce} minSize={LEAST_PLANE_M} onSelect={onPlaced} />
      )}
    </ArScene>
  );
}

function FixedDistanceScene() {
  return (
    <ArScene>
      <RoomLights />
      <ModelObject />
    </ArScene>
  );
}

export function ViewerScene() {
  // Not when the module loads: the range shares its bundle, and has no use for these files.
  useEffect(warmStudio, []);
  if (useStudio()) return <StudioScene />;
  return USE_PLANE_ANCHOR ? <PlaneScene /> : <FixedDistanceScene />;
}
