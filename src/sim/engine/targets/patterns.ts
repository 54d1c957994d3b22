/** Ready-made layouts for free practice, and the room that a target takes up. */
import type { MotionStep, TargetKind } from '#/sim/engine/records';
import { TARGET_SPECS } from './kinds';
import { MOTION_PRESETS, type MotionPresetId } from './motion';

/**
 * `base` counts only for kinds that do not stand on the ground.
 */
export interface Footprint {
  kind: TargetKind;
  dist: number;
  lateral: number;
  base?: number;
}

export interface PatternSlot extends Footprint {
  motionId?: MotionPresetId;
  humanoid?: boolean;
}

export const PATTERN_IDS = ['v_plates', 'balloon_ladder', 'balloon_drift', 'squad'] as const;
export type PatternId = (typeof PATTERN_IDS)[number];
export const DEFAULT_PATTERN: PatternId = 'v_plates';

/**
 * A smaller maximum drops slots from the end of a list. Slots at equal distance have to be clear
 * sideways: the two soldiers at 23 m stand 8 m apart and need 0.56 m.
 */
const PATTERNS: Record<PatternId, readonly PatternSlot[]> = {
  v_plates: [
    { kind: 'range', dist: 10, lateral: 0 },
    { kind: 'range', dist: 15, lateral: 1 },
    { kind: 'range', dist: 20, lateral: -2 },
    { kind: 'range', dist: 25, lateral: 3 },
  ],
  balloon_ladder: [
    { kind: 'balloon', dist: 12, base: 1.5, lateral: -1.5 },
    { kind: 'balloon', dist: 16, base: 3, lateral: 1.5 },
    { kind: 'balloon', dist: 20, base: 4.5, lateral: -1.5 },
    { kind: 'balloon', dist: 24, base: 6, lateral: 1.5 },
  ],
  balloon_drift: [
    { kind: 'balloon', dist: 14, base: 2, lateral: -2, motionId: 'L1' },
    { kind: 'balloon', dist: 20, base: 3.5, lateral: 0, motionId: 'LV' },
    { kind: 'balloon', dist: 26, base: 5, lateral: 2, motionId: 'L3' },
  ],
  squad: [
    { kind: 'soldier', dist: 18, base: 0, lateral: 0, humanoid: true },
    { kind: 'soldier', dist: 23, base: 0, lateral: -4, humanoid: true },
    { kind: 'soldier', dist: 23, base: 0, lateral: 4, humanoid: true },
    { kind: 'soldier', dist: 29, base: 0, lateral: -1.5, humanoid: true },
  ],
};

/** So much depth keeps any two targets apart. */
const CLEAR_DEPTH_M = 1;

/**
 * The array is new but its slots are the shared ones above, so callers must not change them.
 */
export const buildPattern = (id: PatternId, max: number): PatternSlot[] => PATTERNS[id].slice(0, max);

export const patternMotion = ({ motionId }: PatternSlot): readonly MotionStep[] | undefined =>
  motionId && MOTION_PRESETS[motionId];

/**
 * A balloon with its base at 3 m spans 2.7 to 3.3 m. A target on the ground starts from 0 whatever
 * its `base` says.
 */
function heightSpan({ kind, base = 0 }: Footprint): [bottom: number, top: number] {
  const { groundBased, height } = TARGET_SPECS[kind];
  return groundBased ? [0, height] : [base - height / 2, base + height / 2];
}

/**
 * Targets overlap only if they do so in depth, sideways and in height at once; merely touching
 * sideways or in height counts as clear. Only the given places are compared, so motion is not
 * taken into account.
 */
export function footprintsOverlap(a: Footprint, b: Footprint): boolean {
  if (Math.abs(a.dist - b.dist) >= CLEAR_DEPTH_M) return false;
  if (Math.abs(a.lateral - b.lateral) >= TARGET_SPECS[a.kind].halfWidth + TARGET_SPECS[b.kind].halfWidth) return false;
  const [bottomA, topA] = heightSpan(a);
  const [bottomB, topB] = heightSpan(b);
  return bottomA < topB && bottomB < topA;
}

/**
 * Compares each pair once. An empty list or a single slot is disjoint.
 */
export const slotsDisjoint = (slots: readonly Footprint[]): boolean =>
  slots.every((slot, i) => !slots.slice(i + 1).some((other) => footprintsOverlap(slot, other)));
