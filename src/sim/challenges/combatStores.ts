import { createStore } from '#/core/store';
import { SOLDIER_DEMAT_MS, ZOMBIE_REVEAL_WARM_MS, ZOMBIE_STANDUP_MS } from '#/sim/engine/tuning';

/** Keyed by target id. */
export type ByTarget<Value> = Readonly<Record<number, Value>>;

export interface TargetHp {
  cur: number;
  max: number;
}

export interface DyingEntry {
  id: number;
  clip: string;
  /** Set shortly before the target is removed: the scene fades it out. */
  demat: boolean;
}

export interface ZombieClip {
  clip: string;
  loop: boolean;
  phase: 'walking' | 'attacking' | 'reacting' | 'recovering' | 'menace';
  /** A reacting or recovering zombie walks on afterwards. */
  resumeWalk?: boolean;
  /** A walking zombie is on its final approach. */
  terminal?: boolean;
}

export type SoldierPhase = 'walking' | 'advancing' | 'receding' | 'turning' | 'reacting';

export interface SoldierClip {
  clip: string;
  loop: boolean;
  /** Degrees; 0 faces the shooter. */
  yaw: number;
  phase: SoldierPhase;
  dir: 1 | -1;
  /** The distances at which a circuit soldier turns. */
  minD?: number;
  maxD?: number;
  reactResume?: SoldierPhase;
}

/** How a soldier was placed, so that its replacement can be placed alike. */
export type SpawnRole =
  | { role: 'patrol' }
  | { role: 'circuit'; maxD: number; lateral: number; base: number }
  | { role: 'height'; dist: number; lateral: number; base: number }
  | { role: 'ground' };

export const targetHpStore = createStore<ByTarget<TargetHp>>({});
export const useTargetHp = targetHpStore.use;

export const dyingStore = createStore<readonly DyingEntry[]>([]);
export const useDying = dyingStore.use;

/** Milliseconds from when the scene first shows a zombie until it stands up. */
export const zombieRiseStore = createStore<ByTarget<number>>({});
export const useZombieRise = zombieRiseStore.use;

export const zombieClipStore = createStore<ByTarget<ZombieClip>>({});
export const useZombieClip = zombieClipStore.use;

export const soldierClipStore = createStore<ByTarget<SoldierClip>>({});
export const useSoldierClip = soldierClipStore.use;

export const soldierSpawnStore = createStore<ByTarget<SpawnRole>>({});

/** For whoever takes a target off the field, or all of them. */
export const storesByTarget = [targetHpStore, zombieRiseStore, zombieClipStore, soldierClipStore, soldierSpawnStore];

/** When a zombie was last hit, or will have finished rising. */
export const zombieLastHit = new Map<number, number>();
export const clearZombieLastHit = () => zombieLastHit.clear();

/** Balloons that a counted BB is on its way to. No second shot can score on them. */
export const doomedBalloons = new Set<number>();

/** A zombie is unseen until it rises, and comes in a beam like the one in which it goes. */
const ARRIVAL_MS = ZOMBIE_REVEAL_WARM_MS + SOLDIER_DEMAT_MS;
export const hasYetToAppear = (id: number) =>
  (zombieLastHit.get(id) ?? 0) - Date.now() > ZOMBIE_STANDUP_MS - ARRIVAL_MS;

export const isDying = (id: number) => dyingStore.get().some((entry) => entry.id === id);

/** Killed, but not yet removed. */
export function isDeadPending(id: number): boolean {
  const hp = targetHpStore.get()[id];
  return doomedBalloons.has(id) || (hp !== undefined && hp.cur <= 0);
}
