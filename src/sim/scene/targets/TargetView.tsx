/*
 * Shows one target with its model, clip, label, hit-point bar, marks and beam. `TargetView` holds
 * `PresentTarget` back until the rise delay is over, so the hooks inside it, with the reveal
 * timers, start only then. The live position is read in a wrapper of its own, so that a moving
 * target does not draw its model again.
 */
import { memo, type ReactNode, useMemo } from 'react';
import { logError } from '#/core/diagnostics/log';
import type { NodeProps } from '#/platform/ar/contract';
import { ArModel, ArNode } from '#/platform/ar/sceneKit';
import type { DyingEntry, TargetHp } from '#/sim/challenges/combatStores';
import type { SimTarget } from '#/sim/engine/records';
import { TARGET_SPECS } from '#/sim/engine/targets/kinds';
import { motionSnapStore } from '#/sim/engine/targets/targetState';
import { SOLDIER_DEMAT_MS, ZOMBIE_REVEAL_WARM_MS } from '#/sim/engine/tuning';
import { BeamFx } from '#/sim/scene/Effects';
import { useElapsed } from '#/sim/scene/timing';
import { behaviorYaw, type Cues, chooseClip } from './clips';
import { DistanceLabel, HitMarks, HpBar, VolumeDebug } from './pieces';
import { type TargetModelDef, targetModel } from './targetModels';
import { useCues } from './useCues';

interface Props {
  target: SimTarget;
  debugVol: boolean;
  riseDelayMs: number;
  dying?: DyingEntry;
  behaviorClip?: Cues['behavior'];
  hp?: TargetHp;
}

/** Where the label and the bar of a floating target start from. */
const FLOATING_TOP_M = 0.55;

export const TargetView = memo(function TargetView(props: Props) {
  const { kind, registrySkin, skin, dist } = props.target;
  // Depends on the four fields that the lookup reads and not on the target object, so a new object
  // with the same values keeps its model.
  const model = useMemo(() => targetModel({ kind, registrySkin, skin, dist }), [kind, registrySkin, skin, dist]);
  // A model without stand-up clips ignores the delay and shows at once.
  const waits = model.spawnClips !== undefined && props.riseDelayMs > 0;
  const risen = useElapsed(waits ? props.riseDelayMs : null);
  return (!waits || risen) && <PresentTarget {...props} model={model} />;
});

function PresentTarget({ target, model, debugVol, dying, behaviorClip, hp }: Props & { model: TargetModelDef }) {
  const clip = chooseClip(model, useCues(target, model, { deathClip: dying?.clip, behavior: behaviorClip }));
  // `beam` is taken out because it is no property of the node. The beam stands beside that node,
  // not in it, so the figure's opacity of 0 does not hide it.
  const { beam, ...appearance } = useAppearance(target, model, dying, debugVol);
  const { height, groundBased, volumes } = TARGET_SPECS[target.kind];
  // The label sits 0.3 above this and the bar 0.12: for a floating target at 0.85 and 0.67.
  const top = groundBased ? height : FLOATING_TOP_M;
  // Soldiers never show a bar. The test of `max` also keeps the bar from dividing by 0.
  const showsHp = hp && hp.cur > 0 && hp.max > 0 && !dying && target.kind !== 'soldier';
  return (
    <AtLivePlace target={target}>
      <ArNode {...appearance}>
        <ArModel
          source={model.src}
          position={[0, -model.anchorY, 0]}
          rotation={[0, model.yaw + behaviorYaw(model, behaviorClip, clip), 0]}
          scale={model.scale}
          clip={clip}
          onError={(error) => logError('sim.target.model', error)}
        />
        {debugVol && volumes && <VolumeDebug volumes={volumes} />}
        <DistanceLabel target={target} y={top + 0.3} />
        {showsHp && <HpBar cur={hp.cur} max={hp.max} y={top + 0.12} />}
        {target.kind === 'range' && <HitMarks targetId={target.id} markZ={model.markZ} />}
      </ArNode>
      {beam && <BeamFx />}
    </AtLivePlace>
  );
}

/** All that a tick of the motion clock draws again. */
function AtLivePlace({ target, children }: { target: SimTarget; children: ReactNode }) {
  // Until the motion clock has a snapshot for this id, the target's own values place it.
  const { lateral, base, dist } = motionSnapStore.useSelector((snaps) => snaps[target.id]) ?? target;
  return <ArNode position={[lateral, base, -dist]}>{children}</ArNode>;
}

/** An animated figure stays unseen until its first clip has taken hold, and comes and goes in a beam. */
function useAppearance(
  { kind }: SimTarget,
  { idleClip, spawnClips }: TargetModelDef,
  dying: DyingEntry | undefined,
  debugVol: boolean,
): Pick<NodeProps, 'opacity' | 'animation'> & { beam: boolean } {
  // A model with neither idle nor stand-up clips starts no timer below and is visible from the
  // start, without a beam.
  const animated = idleClip !== undefined || spawnClips !== undefined;
  const revealed = useElapsed(animated ? ZOMBIE_REVEAL_WARM_MS : null);
  // Starts when the first timer ends, so the beam of arrival lasts `SOLDIER_DEMAT_MS` from the
  // reveal.
  const arrived = useElapsed(revealed ? SOLDIER_DEMAT_MS : null);

  // Comes before the reveal, so a figure that dies while still unseen is shown at full opacity and
  // its death can be watched.
  if (dying) return { opacity: 1, animation: dying.demat ? { name: 'hx_demat' } : undefined, beam: dying.demat };
  const arriving = revealed && !arrived;
  // Opacity 0 is where `hx_mat` starts on its way to 1; the return below then holds it at 1. Other
  // figures go to full opacity at once.
  if (arriving && kind === 'soldier') return { opacity: 0, animation: { name: 'hx_mat' }, beam: true };
  return { opacity: !animated || revealed || debugVol ? 1 : 0, beam: arriving };
}
