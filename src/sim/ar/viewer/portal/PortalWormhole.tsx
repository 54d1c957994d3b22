/*
 * Draws the portal effect: a spinning tunnel that scales open and shut, and the subject's model
 * that travels through it to the mouth. The phase given by the parent drives both. While it is
 * 'model', a timer yields a progress from 0 to 1, uAtProgress turns that into a place along the
 * axis, and entryPose turns the place into offsets and angles for the nested nodes. Door and
 * creature hang under one node at the placed point, so they share its position and yaw, and each
 * is left out until its source is there.
 */
import { memo, useEffect, useState } from 'react';
import { logError } from '#/core/diagnostics/log';
import type { ArSource, Vector } from '#/platform/ar/contract';
import { ArModel, ArNode, registerAnimations } from '#/platform/ar/sceneKit';
import { PORTAL_OPEN_MS, PORTAL_SHUT_MS, PORTAL_SPIN_MS, PORTAL_TRAVERSAL_MS } from '#/sim/ar/viewer/constants';
import { beyond, groundPush } from '#/sim/ar/viewer/measures';
import { type FxReveal, useCtrl, useModelSrc, useSubject } from '#/sim/ar/viewer/state';
import type { ArSubject } from '#/sim/ar/viewer/subjects';
import { creatureClip, portalProfile, portalScale } from './creatures';
import { DEFAULT_SPIRAL, entryPose, PORTAL_MOUTH_R, PORTAL_Z_MOUTH, type Spiral, uAtProgress } from './geometry';
import { resolvePortalSource, usePortalSrc } from './source';

/**
 * The door starts and ends at this size, tiny but above zero.
 */
const SHUT_SCALE = 0.001;
const TICK_MS = 33;

const scaled = (to: number) => ({ scaleX: to, scaleY: to, scaleZ: to });

registerAnimations({
  hx_portal_open: [{ to: scaled(1), durationMs: PORTAL_OPEN_MS, easing: 'easeOut' }],
  hx_portal_shut: [{ to: scaled(SHUT_SCALE), durationMs: PORTAL_SHUT_MS, easing: 'easeIn' }],
  hx_portal_spin: [{ to: { rotateZ: -360 }, durationMs: PORTAL_SPIN_MS }],
});

/** The rim touches the floor, and the mouth stands over the placed point. */
const tunnelOrigin = (size: number): Vector => [0, PORTAL_MOUTH_R * size, -PORTAL_Z_MOUTH * size];

/**
 * The three nodes have separate jobs: the outer one scales about the placed point, the middle one
 * brings the mouth there, and the inner one turns the tunnel about its own axis. Its props don't
 * change with the creature's progress, so memo spares it a render on each tick.
 */
const PortalDoor = memo(({ source, size, closing }: { source: ArSource; size: number; closing: boolean }) => (
  <ArNode scale={SHUT_SCALE} animation={{ name: closing ? 'hx_portal_shut' : 'hx_portal_open' }}>
    <ArNode position={tunnelOrigin(size)}>
      <ArNode animation={{ name: 'hx_portal_spin', loop: true }}>
        <ArModel
          source={source}
          scale={size}
          clip={{ name: 'Animation', loop: true }}
          onError={(error) => logError('artest.portal.model', error)}
        />
      </ArNode>
    </ArNode>
  </ArNode>
));

/**
 * The pose is applied by the nodes around it, so the model and its clip aren't rendered again
 * while the creature moves.
 */
const Creature = memo(({ source, subject }: { source: ArSource; subject: ArSubject }) => {
  const name = creatureClip(subject);
  return (
    <ArModel
      source={source}
      position={[0, -subject.groundMinY, 0]}
      clip={name === undefined ? undefined : { name, loop: true }}
      onError={(error) => logError('artest.portal.creature', error)}
    />
  );
});

/** From 0 to 1 while the creature travels. Afterwards it stands at the mouth, also in a portal that is placed anew. */
function useProgress(phase: FxReveal): number {
  const [progress, setProgress] = useState(0);
  useEffect(() => {
    setProgress(0);
    if (phase !== 'model') return;
    const startedAt = Date.now();
    const timer = setInterval(() => {
      // The share comes from the clock and not from a count of ticks, so late ticks make the trip
      // coarser but no longer.
      const share = Math.min(1, (Date.now() - startedAt) / PORTAL_TRAVERSAL_MS);
      setProgress(share);
      if (share === 1) clearInterval(timer);
    }, TICK_MS);
    return () => clearInterval(timer);
  }, [phase]);
  // The effect puts the state back to 0 at each change of phase, so without the 1 given here the
  // creature would jump back into the tunnel when the door starts to close.
  return phase === 'closing' || phase === 'done' ? 1 : progress;
}

/** A wormhole that opens towards the camera, lets the subject out and shuts. */
export function PortalWormhole({ phase, spiral }: { phase: FxReveal; spiral?: Partial<Omit<Spiral, 'entry'>> }) {
  const ctrl = useCtrl();
  const subject = useSubject();
  const creature = useModelSrc();
  const door = usePortalSrc();
  const progress = useProgress(phase);
  useEffect(() => void resolvePortalSource(), []);

  const { entry = DEFAULT_SPIRAL.entry, facing = 0, pitch = 0 } = portalProfile(subject.key, subject.label) ?? {};
  // The order matters: the caller may replace the turns and the start, while the entry comes from
  // the subject's profile or the default.
  const path = { ...DEFAULT_SPIRAL, ...spiral, entry };
  const pose = entryPose(uAtProgress(progress, path), path);
  const size = portalScale(subject, ctrl.scale);

  return (
    <ArNode position={beyond(ctrl.faceYaw, groundPush(ctrl), ctrl.height)} rotation={[0, ctrl.faceYaw, 0]}>
      {phase !== 'done' && door && <PortalDoor source={door} size={size} closing={phase === 'closing'} />}
      {phase !== 'idle' && creature && (
        // A node for each turn, as the engines combine a node's three angles in different orders.
        <ArNode position={tunnelOrigin(size)} rotation={[0, 0, pose.theta]}>
          <ArNode position={[pose.r * size, 0, pose.z * size]} rotation={[0, pose.alpha, 0]}>
            <ArNode rotation={[0, 0, pose.roll]}>
              <ArNode rotation={[0, pose.phi + facing, 0]}>
                <ArNode rotation={[pitch, 0, 0]} scale={subject.scale0 * pose.scale}>
                  <Creature source={creature} subject={subject} />
                </ArNode>
              </ArNode>
            </ArNode>
          </ArNode>
        </ArNode>
      )}
    </ArNode>
  );
}
