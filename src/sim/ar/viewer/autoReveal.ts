import { conf } from '#/core/conf';
import { toRad } from '#/core/math';
import { sceneRef } from '#/sim/ar/handles';
import { add, dot, len, sub, type Vec3 } from '#/sim/engine/vectors';
import { prismCentre, prismWorldDims } from './measures';
import { getCtrl, getSubject, getTapWorld, reveal } from './state';

const { standbackRatio, maxDistanceM, aimConeDeg, holdMs, pollMs } = conf.arReveal;

async function looksAtPrism(): Promise<boolean> {
  const camera = await sceneRef.current?.getCameraPose();
  const point = getTapWorld();
  if (!camera || !point) return false;
  const forward: Vec3 = [...camera.forward];
  const toPrism = sub(add([...point], prismCentre(getSubject(), getCtrl())), [...camera.position]);
  const distance = len(toPrism) || 1;
  const nearest = standbackRatio * prismWorldDims(getSubject(), getCtrl().scale).h;
  const isAimed = dot(forward, toPrism) / (len(forward) * distance) >= Math.cos(toRad(aimConeDeg));
  return isAimed && distance >= nearest && distance <= maxDistanceM;
}

/** Reveals the model once the camera has rested on its prism from far enough to see it whole. Returns the way to stop. */
export function watchForReveal(): () => void {
  let heldSince: number | null = null;
  let asking = false;
  let stopped = false;

  const timer = setInterval(async () => {
    if (asking) return;
    asking = true;
    const looks = await looksAtPrism().catch(() => false);
    asking = false;
    heldSince = looks ? (heldSince ?? Date.now()) : null;
    if (stopped || heldSince === null || Date.now() - heldSince < holdMs) return;
    stop();
    reveal();
  }, pollMs);

  function stop(): void {
    stopped = true;
    clearInterval(timer);
  }
  return stop;
}
