export const HOP_MEMORY_CAP = 12;

/** The hop-up setting that worked for a BB at a distance. */
export interface HopMemory {
  bbMassG: number;
  distM: number;
  hopPct: number;
  fps: number;
  savedAt: string;
}

// A hundredth above the bounds, which are inclusive: 40.05 - 40 comes out a little over 0.05.
const MASS_TOLERANCE_G = 0.000101;
const DISTANCE_TOLERANCE_M = 0.0505;

const inSlot = (memory: HopMemory, bbMassG: number, distM: number) =>
  Math.abs(memory.bbMassG - bbMassG) <= MASS_TOLERANCE_G && Math.abs(memory.distM - distM) <= DISTANCE_TOLERANCE_M;

const bySlot = (a: HopMemory, b: HopMemory) => a.bbMassG - b.bbMassG || a.distM - b.distM;

export const hopMemoryAt = (list: HopMemory[], bbMassG: number, distM: number): HopMemory | null =>
  list.find((memory) => inSlot(memory, bbMassG, distM)) ?? null;

export function removeHopMemory(list: HopMemory[], bbMassG: number, distM: number): HopMemory[] {
  const kept = list.filter((memory) => !inSlot(memory, bbMassG, distM));
  return kept.length < list.length ? kept : list;
}

/** Replaces what lies in the same slot; a new slot in a full list costs the oldest memory. */
export function upsertHopMemory(list: HopMemory[], memory: HopMemory): HopMemory[] {
  const kept = removeHopMemory(list, memory.bbMassG, memory.distM);
  const next = [...kept, memory];
  if (kept === list && next.length > HOP_MEMORY_CAP) {
    const oldest = next.reduce((old, candidate) => (candidate.savedAt < old.savedAt ? candidate : old));
    next.splice(next.indexOf(oldest), 1);
  }
  return next.sort(bySlot);
}

export const isHopMemoryStale = (memory: HopMemory, fps?: number | null): boolean =>
  fps != null && Math.abs(fps - memory.fps) > 0.5;

const isPositive = (value: unknown): value is number => Number.isFinite(value) && (value as number) > 0;

function isHopMemory(value: unknown): value is HopMemory {
  const { bbMassG, distM, hopPct, fps, savedAt } = (value ?? {}) as Partial<HopMemory>;
  const hopInRange = hopPct === 0 || (isPositive(hopPct) && hopPct <= 100);
  return isPositive(bbMassG) && isPositive(distM) && hopInRange && isPositive(fps) && !!savedAt && isText(savedAt);
}

const isText = (value: unknown) => typeof value === 'string';

/** Makes a clean list of whatever a stored or received text held. */
export function sanitizeHopMemories(value: unknown): HopMemory[] {
  const kept: HopMemory[] = [];
  for (const item of Array.isArray(value) ? value : []) {
    if (!isHopMemory(item) || hopMemoryAt(kept, item.bbMassG, item.distM)) continue;
    const { bbMassG, distM, hopPct, fps, savedAt } = item;
    kept.push({ bbMassG, distM, hopPct, fps, savedAt });
  }
  return kept.sort(bySlot).slice(0, HOP_MEMORY_CAP);
}
