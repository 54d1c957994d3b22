/*
 * Draws the props of a challenge: it selects the visible ones, mounts them in steps and places
 * each by its live snapshot, or by the prop's own values while there is none. One timer feeds wind
 * and time into a context that the swaying trees read, so a tick of it draws those trees again and
 * leaves the other props alone.
 */
import { createContext, memo, type ReactNode, use, useEffect, useMemo, useState } from 'react';
import { log } from '#/core/diagnostics/log';
import { ArModel, ArNode } from '#/platform/ar/sceneKit';
import { windFieldVec } from '#/sim/engine/field/fieldWind';
import { type ChallengeProp, useChallengeProps } from '#/sim/engine/field/props';
import { useWind } from '#/sim/engine/field/wind';
import { propSnapStore } from '#/sim/engine/targets/targetState';
import { PROP_MOUNT_STEP_MS } from '#/sim/engine/tuning';
import type { Vec3 } from '#/sim/engine/vectors';
import { useStaggeredMount } from '#/sim/scene/timing';
import { propModel, visibleProps } from './propModels';
import { isCalm, swayRotation, TREE_SWAY_TICK_MS } from './sway';

export function SimProps() {
  const props = useChallengeProps();
  const visible = useMemo(() => visibleProps(props), [props]);
  // The joined ids change with the set or the order of the props, even when their number stays the
  // same.
  const mounted = useStaggeredMount(visible.length, PROP_MOUNT_STEP_MS, visible.map(({ id }) => id).join('|'));
  if (visible.length === 0) return null;
  return (
    <Breeze>
      {visible.slice(0, mounted).map((prop) => (
        <PropView key={prop.id} prop={prop} />
      ))}
    </Breeze>
  );
}

const PropView = memo(function PropView({ prop }: { prop: ChallengeProp }) {
  const model = useMemo(() => propModel(prop), [prop]);
  const { lateral, dist } = propSnapStore.useSelector((snaps) => snaps[prop.id]) ?? prop;
  // Must stay below the hooks, which React needs in the same order on each render.
  if (!model) return null;
  const body = (
    <ArModel
      source={model.src}
      rotation={[0, model.yaw, 0]}
      scale={model.scale}
      clip={model.anim}
      onError={(error) => log.warn(`sim.prop.${prop.registryKey || prop.kind}`, error)}
    />
  );
  return (
    <ArNode position={[lateral, model.anchorY, -dist]}>
      {model.sways ? <SwayingTree id={prop.id}>{body}</SwayingTree> : body}
    </ArNode>
  );
});

/**
 * The default is still air, in which a tree stands upright.
 */
const BreezeContext = createContext({ wind: [0, 0, 0] as Vec3, timeMs: 0 });

/** One clock for all trees. It stands still in a calm. */
function Breeze({ children }: { children: ReactNode }) {
  const wind = windFieldVec(useWind());
  const calm = isCalm(wind);
  const [timeMs, setTimeMs] = useState(0);
  // Depends on `calm` and not on the wind vector, so a shift of wind does not restart the timer.
  // `timeMs` survives a calm, and the sway goes on from the same phase.
  useEffect(() => {
    if (calm) return;
    const timer = setInterval(() => setTimeMs((time) => time + TREE_SWAY_TICK_MS), TREE_SWAY_TICK_MS);
    return () => clearInterval(timer);
  }, [calm]);
  return <BreezeContext value={{ wind, timeMs }}>{children}</BreezeContext>;
}

/**
 * The lean is on a node outside the model's own yaw, so a tree bends along the field's axes
 * whichever way it is turned.
 */
function SwayingTree({ id, children }: { id: number; children: ReactNode }) {
  const { wind, timeMs } = use(BreezeContext);
  return <ArNode rotation={swayRotation(id, wind, timeMs)}>{children}</ArNode>;
}
