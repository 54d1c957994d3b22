import { toDeg } from '#/core/math';
import { droneStore, useSimView } from '#/sim/engine/field/views';

/** At its first height the drone then has the ground from 10 m to 60 m in view, clear of the sticks on the screen. */
const LOOKS_AHEAD_M = 16;

/** In the drone a drag sets the height and can't tilt the view, so without sensors it keeps the ground in sight itself. */
export function useDronePitch(): number | undefined {
  const alt = droneStore.useSelector((drone) => drone.alt);
  return useSimView() === 'dron' ? -toDeg(Math.atan2(alt, LOOKS_AHEAD_M)) : undefined;
}
