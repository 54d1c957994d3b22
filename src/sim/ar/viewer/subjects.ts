/*
 * Describes what the viewer shows, and turns a registry asset into that description with a default
 * for each optional field that it reads. It also stores, per subject, how the model was last set
 * up. The test subject is built when the module loads, so the registry must be usable by then.
 */
import * as v from 'valibot';
import { asJson, stored } from '#/core/stored';
import type { ArSource } from '#/platform/ar/contract';
import type { ArAsset } from '#/sim/registry/arAssets';
import { registryByKey, registrySrc } from '#/sim/registry/registry';

/** What the viewer shows. The box and `groundMinY` are in the model's units, and 0 where nobody measured them. */
export interface ArSubject {
  label: string;
  key: string;
  source: ArSource;
  type: 'GLB';
  scale0: number;
  dist0: number;
  height0: number;
  groundMinY: number;
  /** Metres by which it floats. */
  groundNudge: number;
  bboxW: number;
  bboxH: number;
  bboxD: number;
  isCharacter: boolean;
  realHeightM: number;
  clips: readonly string[];
  soundUrl: string | null;
  soundMode: string | null;
  soundStartMs: number;
  asset: ArAsset | null;
}

const TEST_MODEL_KEY = 'gen_airsofer__none';
/**
 * May be missing; the test subject then takes the fixed scale, clip list and empty source below.
 */
const testEntry = registryByKey(TEST_MODEL_KEY);

export const TEST_SUBJECT: ArSubject = {
  label: 'AIRSOFTER',
  key: 'airsofter',
  source: registrySrc(TEST_MODEL_KEY) ?? '',
  type: 'GLB',
  scale0: testEntry?.scale ?? 92,
  dist0: 3,
  height0: 0,
  groundMinY: 0,
  groundNudge: 0,
  bboxW: 0,
  bboxH: 0,
  bboxD: 0,
  isCharacter: true,
  realHeightM: 1.75,
  clips: testEntry?.clips ?? ['idle'],
  soundUrl: null,
  soundMode: null,
  soundStartMs: 0,
  asset: null,
};

export function assetSubject(asset: ArAsset): ArSubject {
  const isCharacter = asset.category === 'character';
  // A missing height counts as 2 m for scale and distance, while `realHeightM` below stays 0 to
  // show that it is unknown.
  const heightM = asset.target_height_m ?? 2;
  const bboxH = asset.bbox_h ?? 0;
  // Used when there is neither an initial scale nor a measured height to derive one from.
  const unmeasuredScale = isCharacter ? 100 : (asset.scale ?? 1);
  // A box 0.9 units high and a target of 1.8 m give a scale of 2. Without a set distance a
  // character stands at 2 m, and other assets at twice their height but no nearer than 4 m: 3.2 m
  // gives 6, and 1 m gives 4.
  return {
    label: asset.name.toUpperCase(),
    key: asset.key,
    source: { uri: asset.model_url },
    type: 'GLB',
    scale0: asset.initial_scale ?? (bboxH > 0 ? heightM / bboxH : unmeasuredScale),
    dist0: asset.initial_distance_m ?? (isCharacter ? 2 : Math.max(4, Math.round(heightM * 2))),
    height0: 0,
    groundMinY: asset.bbox_min_y ?? 0,
    groundNudge: asset.height_nudge_m ?? 0,
    bboxW: asset.bbox_w ?? 0,
    bboxH,
    bboxD: asset.bbox_d ?? 0,
    isCharacter,
    realHeightM: asset.target_height_m ?? 0,
    clips: asset.clips.map((clip) => clip.name),
    soundUrl: asset.sound_url ?? null,
    soundMode: asset.sound_mode ?? null,
    soundStartMs: asset.sound_start_ms ?? 0,
    asset,
  };
}

/** Secure storage takes no other characters in a key. */
export const storableKey = (key: string) => key.replace(/[^A-Za-z0-9._-]/g, '_');

/**
 * Scale, distance and height must be numbers for a stored value to pass; a missing or bad rotation
 * becomes 0.
 */
const calibrationSchema = v.object({
  scale: v.number(),
  distance: v.number(),
  height: v.number(),
  rotY: v.fallback(v.number(), 0),
});

/** How a subject was left. */
export type ArCalibration = v.InferOutput<typeof calibrationSchema>;

const calibration = (subjectKey: string) =>
  stored(`halvorex.ar.cal.${storableKey(subjectKey)}`, asJson(calibrationSchema, null));

export const loadArCalibration = (subjectKey: string) => calibration(subjectKey).read();
/**
 * Picks the four fields by name, so a caller may pass an object with more, such as the whole
 * controls, without storing the rest.
 */
export const saveArCalibration = (subjectKey: string, { scale, distance, height, rotY }: ArCalibration) =>
  calibration(subjectKey).write({ scale, distance, height, rotY });
export const clearArCalibration = (subjectKey: string) => calibration(subjectKey).write(null);
