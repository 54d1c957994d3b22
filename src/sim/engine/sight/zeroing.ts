/** A visit to the range that zeroes a replica's sight at one distance. */
import { logError } from '#/core/diagnostics/log';
import { closeStage, onStageClose } from '#/core/navigation/stage';
import { takeZeroingIntent } from '#/core/navigation/zeroingIntent';
import { batch } from '#/core/store';
import { get, type Marcadora, setSight } from '#/equipment/registry/repository';
import { emptySightSpec, type SightSpec, type SightZero, upsertZero, zeroAt } from '#/equipment/registry/sightZeros';
import { refresh } from '#/equipment/registry/store';
import { forceWindOffForZeroing, restoreUserWind } from '#/sim/engine/field/wind';
import { applyChallengeMarcadora, restoreUserMarcadora, SCOPED_WEAPON, shotValuesOf } from '#/sim/engine/loadout';
import { simRestored } from '#/sim/engine/startup';
import { getCal } from '#/sim/engine/state';
import { clearTargets, placeCenteredTarget } from '#/sim/engine/targets/targets';
import { setScoped } from './scope';
import { beginZeroingState, clearZeroingState, getZeroing } from './zeroingState';
import { clicksForZero } from './zeroSolver';

/** Tells whether the stage has closed since; `stop` ends the watch. */
function watchForLeaving() {
  // An object rather than a boolean, so that a caller reads the present value of `left` after an
  // await.
  const watch = {
    left: false,
    stop: onStageClose(() => {
      watch.left = true;
    }),
  };
  return watch;
}

function beginZeroing(replica: Marcadora, sight: SightSpec, distM: number): void {
  const { fps, hop, bb } = shotValuesOf(replica);
  const { heightCm, unit, clickValue } = sight;
  const context = { fps, hopFrac: hop / 100, bbG: bb, sightHeightM: heightCm / 100 };
  // A stored zero for this distance wins over the solver, so a further visit resumes at the clicks
  // saved before. The solver takes hop as a fraction and height in metres: 30 percent is 0.3, and
  // 5 cm is 0.05.
  const { elevClicks } = zeroAt(sight, distM) ?? clicksForZero(context, distM, unit, clickValue);
  applyChallengeMarcadora(fps, hop, bb, SCOPED_WEAPON);
  forceWindOffForZeroing();
  clearTargets();
  placeCenteredTarget('range', distM);
  beginZeroingState({ marcadoraId: replica.id, distM, unit, clickValue, heightCm, elev: elevClicks, windage: 0 });
  setScoped(true);
}

export async function enterZeroingFromIntent(): Promise<void> {
  const intent = takeZeroingIntent();
  if (!intent) return;
  // The watch starts before the first wait, or a closing during that wait would go unnoticed.
  const visit = watchForLeaving();
  try {
    // Restoring writes the stored shot values and weapon; if it finished after the zeroing had
    // begun, it would overwrite the replica's.
    const [replica] = await Promise.all([get(intent.marcadoraId), simRestored]);
    const sight = replica?.sight;
    // Nothing is changed when the replica is gone, has no sight, or the stage has closed in the
    // meantime.
    if (sight && !visit.left) batch(() => beginZeroing(replica, sight, intent.distM));
  } catch (error) {
    logError('sim.zeroing.enter', error);
  } finally {
    visit.stop();
  }
}

export function exitZeroing(): void {
  clearZeroingState();
  setScoped(false);
  restoreUserMarcadora();
  restoreUserWind();
  clearTargets();
  // A save in progress sees this closing through its own watch too, but has already read `left` by
  // then.
  closeStage();
}

async function storeZero(): Promise<void> {
  // Taken before the wait, so that nothing dialled during the write can change what is stored.
  const { active, marcadoraId, distM, unit, clickValue, heightCm, elev, windage } = getZeroing();
  if (!active || !marcadoraId) return;
  const { fps, hop, bb } = getCal();
  const zero: SightZero = {
    distM,
    elevClicks: elev,
    windageClicks: windage,
    fps,
    hopPct: hop,
    bbMassG: bb,
    heightCm,
    calibratedAt: new Date().toISOString(),
  };
  const sight = await setSight(marcadoraId, (kept) =>
    upsertZero(kept ?? emptySightSpec(heightCm, unit, clickValue), zero),
  );
  // Throwing keeps the caller from leaving, so the dialled clicks remain for another try.
  if (!sight) throw new Error('The replica is gone');
  // The zero is safe by now, whatever becomes of the list.
  await refresh().catch((error) => logError('sim.zeroing.save', error));
}

/** Stores the dialled clicks and leaves the range. Rejects when they could not be stored: the zeroing then goes on. */
export async function saveActiveSightZero(): Promise<void> {
  const visit = watchForLeaving();
  try {
    await storeZero();
    // If the stage closed during the write, leaving now would clear the targets and close the
    // stage of a visit that followed.
    if (!visit.left) exitZeroing();
  } finally {
    visit.stop();
  }
}
