/*
 * Holds the rules for the target that is being prepared: how it steps through kinds and movements,
 * how far it may be moved, and how it is put into words. The stepping functions return a new draft
 * and leave the old one untouched, which suits them as state updaters. Only placeDraft reaches the
 * engine.
 */
import { clamp } from '#/core/math';
import { type TextKey, t } from '#/i18n/t';
import type { SimTarget } from '#/sim/engine/records';
import { MOTION_PRESET_IDS, MOTION_PRESETS } from '#/sim/engine/targets/motion';
import { buildPattern, type PATTERN_IDS } from '#/sim/engine/targets/patterns';
import { addTarget } from '#/sim/engine/targets/targets';
import {
  LIST_HUMANOID_KEY,
  round,
  TARGET_BASE_DEFAULT,
  TARGET_BASE_MAX,
  TARGET_BASE_MIN,
  TARGET_DIST_DEFAULT,
  TARGET_DIST_MAX,
  TARGET_DIST_MIN,
  TARGET_LAT_DEFAULT,
  TARGET_LAT_MAX,
  TARGET_MAX,
} from '#/sim/engine/tuning';
import { registryByKey } from '#/sim/registry/registry';

type KindChoice = Pick<SimTarget, 'kind' | 'registrySkin'>;

/** The target that ADD would place. */
export interface TargetDraft {
  choice: KindChoice;
  dist: number;
  lateral: number;
  /** Height and movement count for balloons only. */
  base: number;
  motionId: (typeof MOTION_PRESET_IDS)[number];
}

/**
 * These choices are compared by identity when cycling, so a draft must hold one of these very
 * objects and not a copy.
 */
const PLATE: KindChoice = { kind: 'range' };
const BALLOON: KindChoice = { kind: 'balloon' };
const HUMANOID: KindChoice = { kind: 'soldier', registrySkin: LIST_HUMANOID_KEY };

export const FIRST_DRAFT: TargetDraft = {
  choice: PLATE,
  dist: TARGET_DIST_DEFAULT,
  lateral: TARGET_LAT_DEFAULT,
  base: TARGET_BASE_DEFAULT,
  motionId: 'S',
};

const LIMITS = {
  dist: [TARGET_DIST_MIN, TARGET_DIST_MAX],
  lateral: [-TARGET_LAT_MAX, TARGET_LAT_MAX],
  base: [TARGET_BASE_MIN, TARGET_BASE_MAX],
};

/**
 * Wraps at the end: in a list of 3, index 2 leads to 3 % 3 = 0. An item that is not in the list is
 * found at -1 and so leads to the first.
 */
const after = <Item>(list: readonly Item[], item: Item) => list[(list.indexOf(item) + 1) % list.length];

export function cycleKind(draft: TargetDraft): TargetDraft {
  // The humanoid is offered only while the registry knows its key.
  const choices = registryByKey(LIST_HUMANOID_KEY) ? [PLATE, BALLOON, HUMANOID] : [PLATE, BALLOON];
  return { ...draft, choice: after(choices, draft.choice) };
}

export const cycleMotion = (draft: TargetDraft): TargetDraft => ({
  ...draft,
  motionId: after(MOTION_PRESET_IDS, draft.motionId),
});

export function moved(draft: TargetDraft, field: keyof typeof LIMITS, metres: number): TargetDraft {
  const [min, max] = LIMITS[field];
  return { ...draft, [field]: round(clamp(draft[field] + metres, min, max)) };
}

/**
 * A draft keeps its height and movement when the kind changes, so they are dropped here for
 * whatever is not a balloon.
 */
export function placeDraft({ choice: { kind, registrySkin }, dist, lateral, base, motionId }: TargetDraft): void {
  const floats = kind === 'balloon';
  addTarget(kind, dist, floats ? base : 0, floats ? MOTION_PRESETS[motionId] : undefined, registrySkin, lateral);
}

/**
 * A missing skin, an unknown key and an empty name all fall back to the text of the kind.
 */
export const kindName = (lang: string, { kind, registrySkin }: KindChoice): string =>
  (registrySkin && registryByKey(registrySkin)?.name) || t(lang, `sim.target_${kind}` as TextKey);

export const sideText = (lateral: number) => (lateral === 0 ? '0' : `${lateral > 0 ? '▶' : '◀'} ${Math.abs(lateral)}m`);

export function targetLine(lang: string, target: SimTarget): string {
  const metres = target.kind === 'balloon' ? [target.dist, target.base] : [target.dist];
  return [kindName(lang, target), ...metres.map((value) => `${value}m`)].join(' · ');
}

/** How many targets a pattern places, and from where to where. */
export function patternSummary(id: (typeof PATTERN_IDS)[number]): string {
  // A pattern must place at least one target, since the minimum of nothing is Infinity. Distances
  // of 10, 15 and 20 read "3 · 10–20 m".
  const distances = buildPattern(id, TARGET_MAX).map((slot) => slot.dist);
  return `${distances.length} · ${Math.min(...distances)}–${Math.max(...distances)} m`;
}
