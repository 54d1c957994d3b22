import {
  applyHopupSetup,
  type HopupPrefs,
  loadHopupPrefs,
  mergeHopupPrefs,
  saveHopupPrefs,
  setHopupSetupSink,
} from '#/ballistics/hopupStore';
import { fpsForMass } from '#/ballistics/physics';
import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import { createStore } from '#/core/store';
import { asText, stored } from '#/core/stored';
import { type HopMemory, removeHopMemory, upsertHopMemory } from './hopMemories';
import {
  addChrono,
  type ChronoSession,
  clearChronoBaseline,
  deleteChrono,
  getBaselineChrono,
  listChrono,
  setChronoBaseline,
} from './logs';
import { hasSameReading, isStrongest, readingOf, withItsSpeed } from './reading';
import type { Marcadora, ShotSetup } from './repository';
import * as repository from './repository';
import * as transfers from './transfers';

export interface EquipmentState {
  /** The registry has started, well or not. */
  loaded: boolean;
  available: boolean;
  activeId: string | null;
  /** The replicas in use, newest first; one that waits to be claimed is among them. */
  list: Marcadora[];
}

const { sightCm, diameterMm } = conf.tools.defaults;
const OPEN = { eMinJ: conf.regulation.minImpactEnergyJ, sightCm, diameterMm, chronoLock: false };

// Without it the newest replica is the active one at the next start.
const activePointer = stored('halvorex.equipment.activeId', asText);

const equipment = createStore<EquipmentState>({ loaded: false, available: false, activeId: null, list: [] });

export const useEquipment = equipment.use;

/** Among the replicas in use. */
export const marcadoraById = (id: string | null): Marcadora | null =>
  equipment.get().list.find((replica) => replica.id === id) ?? null;

export const activeMarcadora = () => marcadoraById(equipment.get().activeId);

function patchReplica(id: string, fields: Partial<Marcadora>): void {
  equipment.set((state) => ({
    ...state,
    list: state.list.map((replica) => (replica.id === id ? { ...replica, ...fields } : replica)),
  }));
}

async function showList(list: Marcadora[], wantedId: string | null): Promise<void> {
  const activeId = list.some(({ id }) => id === wantedId) ? wantedId : (list[0]?.id ?? null);
  equipment.set({ loaded: true, available: true, activeId, list });
  if (activeId !== wantedId) await activePointer.write(activeId);
}

/**
 * With all that a replica may leave open, or the tools would go on with the figures of the one before. Only the height
 * that one shoots from is the player's, and stays.
 */
const applySetup = (setup: ShotSetup) => applyHopupSetup({ ...OPEN, ...setup, ...readingOf(setup) });

async function boot(): Promise<void> {
  if (!repository.available()) {
    equipment.patch({ loaded: true });
    return;
  }
  try {
    await repository.init();
    await transfers.finishClaims();
    if (!(await repository.count())) {
      const first = await repository.create({ setup: await loadHopupPrefs() });
      // Else a replica that the user makes in this moment would be the newest, and take its place.
      await activePointer.write(first.id);
    }
    const list = await repository.list();
    await showList(list, await activePointer.read());
    const early = changedEarly ?? {};
    changedEarly = null;
    const active = activeMarcadora();
    if (!active) return;
    applySetup(withPrefs(active.setup, early));
    if (Object.keys(early).length) {
      await persistSetup(active.id, early).catch((error) => logError('equipment.boot.setup', error));
    }
    await followBaseline();
  } catch (error) {
    logError('equipment.boot', error);
    equipment.patch({ loaded: true, available: false });
  }
}

/** Call it after every write that this store didn't make. */
export async function refresh(): Promise<void> {
  // A list that the start has read already may lack what was written since.
  await booted;
  if (!equipment.get().available) return;
  const list = await currentList();
  await showList(list, equipment.get().activeId);
  // Without a replica in use, the figures of the last one go too.
  applySetup(activeMarcadora()?.setup ?? (await loadHopupPrefs()));
  await followBaseline();
}

export async function setActive(id: string): Promise<void> {
  const replica = marcadoraById(id);
  if (!replica) return;
  applySetup(replica.setup);
  equipment.patch({ activeId: id });
  await activePointer.write(id);
  await followBaseline();
}

async function changeSetup(id: string, change: (setup: ShotSetup) => ShotSetup): Promise<ShotSetup | null> {
  const setup = await repository.setSetup(id, change);
  if (setup) patchReplica(id, { setup });
  return setup;
}

const hasReadingOf = ({ chronoFps, chronoMassG }: ShotSetup, { fps, bbMassG }: ChronoSession) =>
  chronoFps === fps && chronoMassG === bbMassG;

let setupWrite: Promise<unknown> = Promise.resolve();

// Settings changed before the replicas are there belong to the active one.
let changedEarly: Partial<HopupPrefs> | null = {};

/** For what the player types. A chronograph reading among it takes the place of the reference. */
export async function typeSetup(id: string, change: (setup: ShotSetup) => ShotSetup): Promise<void> {
  let hasNewReading = false;
  await changeSetup(id, (stored) => {
    const next = change(stored);
    hasNewReading = !hasSameReading(stored, next);
    return hasNewReading ? { ...next, before: undefined } : next;
  });
  // Else the next list to be read would put the reference back.
  if (hasNewReading) await clearChronoBaseline(id);
}

/**
 * A reading's BB comes alone where its speed might be the default one. The setup's own speed is never that, so it
 * completes the reading.
 */
function withPrefs(setup: ShotSetup, prefs: Partial<HopupPrefs>): ShotSetup {
  const reading = prefs.chronoMassG && setup.fps ? { chronoFps: setup.fps } : null;
  return mergeHopupPrefs({ ...reading, ...setup }, prefs);
}

const persistSetup = (id: string, prefs: Partial<HopupPrefs>) =>
  typeSetup(id, (stored) => withItsSpeed(stored, withPrefs(stored, prefs)));

function persistSetupToActive(prefs: Partial<HopupPrefs>, changed: Partial<HopupPrefs>): Promise<unknown> {
  const { activeId } = equipment.get();
  if (changedEarly) changedEarly = mergeHopupPrefs(changedEarly, changed);
  const write = activeId && !changedEarly ? persistSetup(activeId, prefs) : saveHopupPrefs(prefs);
  setupWrite = Promise.allSettled([setupWrite, write]).then(() => {});
  return write;
}

/** A list read while a hop-up setting is being written would put the old setting back. */
async function currentList(): Promise<Marcadora[]> {
  for (;;) {
    const write = setupWrite;
    await write;
    const list = await repository.list();
    if (write === setupWrite) return list;
  }
}

/** The active replica's chrono reference governs its setup. */
async function followBaseline(): Promise<void> {
  const replica = activeMarcadora();
  const baseline = replica && (await getBaselineChrono(replica.id));
  if (!baseline || hasReadingOf(replica.setup, baseline)) return;
  await applyChronoBaselineToSetup(replica.id, baseline.fps, baseline.bbMassG, replica.setup.before);
}

async function putInForce(id: string, change: (setup: ShotSetup) => ShotSetup): Promise<void> {
  const setup = await changeSetup(id, change);
  if (setup && id === equipment.get().activeId) applySetup(setup);
}

/** What the player has starred stays, whatever is measured or deleted. With `before`, the speed is in force by itself. */
export const applyChronoBaselineToSetup = (
  id: string,
  chronoFps: number,
  chronoMassG: number,
  before?: ShotSetup['before'],
): Promise<void> =>
  putInForce(id, (stored) => {
    // A typed speed gives way to a measured one, or the range would go on firing with it.
    const typed = before && { fps: undefined, fpsFrom: undefined };
    return withItsSpeed(stored, { ...stored, ...typed, chronoLock: true, chronoFps, chronoMassG, before });
  });

/**
 * Enters a measured speed into a replica's log. Above the one in force it becomes the reference by itself, unless the
 * player has starred one: else the tools would go on telling the power class and minimum distance of a weaker replica.
 */
export async function logSpeed(id: string, session: Parameters<typeof addChrono>[1]): Promise<void> {
  const setup = marcadoraById(id)?.setup;
  const isBaseline = !!setup && isStrongest(setup, session) && !!(setup.before || !(await getBaselineChrono(id)));
  const added = await addChrono(id, { ...session, isBaseline });
  if (!isBaseline) return;
  const before = setup.before ?? { ...setup, since: added.measuredAt };
  // The session is stored by now: reported as a failure, it would be stored twice.
  await applyChronoBaselineToSetup(id, added.fps, added.bbMassG, before).catch((error) =>
    logError('equipment.logSpeed', error),
  );
}

/** A slip that became the reference by itself takes its speed along, or nothing would tell where that comes from. */
export async function deleteSpeed(id: string, sessionId: string): Promise<void> {
  const before = marcadoraById(id)?.setup.before;
  const isReference = (await getBaselineChrono(id))?.id === sessionId;
  await deleteChrono(sessionId);
  if (!before || !isReference) return;
  let next: ChronoSession | undefined;
  for (const session of (await listChrono(id)).reverse()) {
    // Only simulated shots come from the microphone with notes.
    const isMeasured = session.source === 'manual' || !session.notes;
    if (isMeasured && session.measuredAt >= before.since && isStrongest(next ?? before, session)) next = session;
  }
  if (next) {
    await setChronoBaseline(id, next.id);
    await applyChronoBaselineToSetup(id, next.fps, next.bbMassG, before);
    return;
  }
  const { fpsFrom, chronoLock = false, chronoFps, chronoMassG } = before;
  await putInForce(id, (stored) => {
    // The player may have chosen another BB since.
    const fps = fpsForMass(before.fps ?? 0, before.bbMassG ?? 0, stored.bbMassG ?? 0) || before.fps;
    return { ...stored, fps, fpsFrom, chronoLock, chronoFps, chronoMassG, before: undefined };
  });
}

async function changeHopMemories(change: (memories: HopMemory[]) => HopMemory[]): Promise<void> {
  const { available, activeId } = equipment.get();
  if (!available || !activeId) return;
  const hopMemories = await repository.setHopMemories(activeId, change);
  if (hopMemories) patchReplica(activeId, { hopMemories });
}

export const saveHopMemory = (memory: HopMemory) => changeHopMemories((list) => upsertHopMemory(list, memory));

export const deleteHopMemory = (bbMassG: number, distM: number) =>
  changeHopMemories((list) => removeHopMemory(list, bbMassG, distM));

export async function markPendingTransfer(id: string, code: string, expiresAt: string): Promise<void> {
  // The code first: a replica that waits without one is never settled.
  await transfers.setPending(id, code, expiresAt);
  try {
    await repository.setStatus(id, 'pending_transfer');
  } catch (error) {
    await transfers.clearPending(id);
    throw error;
  }
  await refresh();
}

/** The server isn't told: the code can be claimed until it expires. */
export async function cancelPendingTransfer(id: string): Promise<void> {
  await transfers.clearPending(id);
  await repository.setStatus(id, 'active');
  await refresh();
}

/** Asks the server what became of the codes that are out. Gives whether a replica changed; never fails. */
export async function reconcilePendingTransfers(): Promise<boolean> {
  if (!equipment.get().available) return false;
  let changed = false;
  for (const pending of await transfers.listPending().catch(() => [])) {
    // Offline, or the server is down: the next visit asks again.
    changed = (await settle(pending).catch(() => false)) || changed;
  }
  if (changed) await refresh();
  return changed;
}

async function settle({ marcadoraId, code }: transfers.PendingTransfer): Promise<boolean> {
  const { status } = await transfers.previewTransfer(code);
  if (status !== 'claimed' && status !== 'expired' && status !== 'not_found') return false;
  // While the server was asked, the hand-over may have been cancelled and begun anew.
  if (!(await transfers.listPending()).some((pending) => pending.code === code)) return false;
  const outcome = status === 'claimed' ? 'transferred_out' : 'active';
  const changed = await repository.setStatus(marcadoraId, outcome, 'pending_transfer');
  await transfers.clearPending(marcadoraId);
  return changed;
}

/** Takes the answer of `claimTransfer` as it came. Gives the replica's id. */
export async function importTransfer(payload: unknown, callsign: string, fingerprint: string): Promise<string> {
  const id = await transfers.importPayload(payload, callsign, fingerprint);
  // The replica is safe by now; a list that can't be read again is no failed hand-over.
  await refresh().catch((error) => logError('equipment.import.refresh', error));
  return id;
}

setHopupSetupSink(persistSetupToActive);
const booted = boot();
