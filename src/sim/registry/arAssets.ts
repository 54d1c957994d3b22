import * as v from 'valibot';
import { api } from '#/core/api';
import { log } from '#/core/diagnostics/log';
import { orNull, soundItems } from '#/core/schema';

const text = v.nullish(v.string());
const number = v.nullish(v.number());
const listOf = <Item extends v.GenericSchema>(item: Item) => v.nullish(soundItems(item), []);
const maybe = <Schema extends v.GenericSchema>(schema: Schema) => v.optional(orNull(schema));

export const beatSchema = v.object({
  id: maybe(v.string()),
  clip: maybe(v.string()),
  loopClip: maybe(v.boolean()),
  /** What ends it: "clip_end", "audio_end", "tap" or "after_ms". */
  advance: maybe(v.string()),
  /** Its length, or the pause after its clip. */
  holdMs: maybe(v.number()),
  text: maybe(v.union([v.string(), v.object({ es: maybe(v.string()), en: maybe(v.string()) })])),
  /** A key of the story's `audios`. */
  audio: maybe(v.string()),
  audioStartMs: maybe(v.number()),
  audioStopOnEnd: maybe(v.boolean()),
});

const storySchema = v.object({
  key: v.string(),
  name: text,
  is_default: v.nullish(v.boolean(), false),
  loop: v.nullish(v.boolean(), false),
  beats: listOf(beatSchema),
  audios: listOf(v.object({ key: v.string(), url: text })),
});

const assetSchema = v.object({
  key: v.string(),
  name: v.string(),
  category: text,
  model_url: v.string(),
  poster_url: text,
  animations: v.nullish(v.number(), 0),
  clips: soundItems(v.object({ name: v.string() })),
  sound_url: text,
  /** "loop", or "timed" for a sound that starts at `sound_start_ms`. */
  sound_mode: text,
  sound_start_ms: number,
  target_height_m: number,
  bbox_w: number,
  bbox_h: number,
  bbox_d: number,
  bbox_min_y: number,
  scale: number,
  initial_scale: number,
  initial_distance_m: number,
  height_nudge_m: number,
  stories: listOf(storySchema),
});

export type StoryBeat = v.InferOutput<typeof beatSchema>;
export type ArStory = v.InferOutput<typeof storySchema>;
export type ArAsset = v.InferOutput<typeof assetSchema>;

let kept: ArAsset[] | null = null;

/** The server's catalogue of models, asked for once in a run. An entry that can't be read is left out. */
export async function arAssets(force = false): Promise<ArAsset[]> {
  if (kept && !force) return kept;
  const answer = await api.get<{ assets?: unknown } | null>('/ar-assets');
  if (!Array.isArray(answer?.assets)) return [];
  kept = answer.assets.flatMap((entry, index) => {
    const result = v.safeParse(assetSchema, entry);
    if (result.success) return [result.output];
    log.warn('artest.catalogue', `entry ${index} skipped: no usable ${v.getDotPath(result.issues[0]) ?? 'record'}`);
    return [];
  });
  return kept;
}
