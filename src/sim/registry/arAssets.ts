import * as v from 'valibot';
import { api } from '#/core/api';
import { trustedRecord } from '#/core/schema';

const text = v.nullish(v.string());
const number = v.nullish(v.number());
const listOf = <Item extends v.GenericSchema>(item: Item) => v.nullish(v.array(item), []);

const storySchema = v.object({
  key: v.string(),
  name: text,
  is_default: v.nullish(v.boolean(), false),
  loop: v.nullish(v.boolean(), false),
  beats: listOf(trustedRecord<Record<string, unknown>>()),
  audios: listOf(v.object({ key: v.string(), url: text })),
});

const assetSchema = v.object({
  key: v.string(),
  name: v.string(),
  category: text,
  model_url: v.string(),
  poster_url: text,
  animations: v.nullish(v.number(), 0),
  clips: listOf(v.object({ name: v.string() })),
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

export type ArAsset = v.InferOutput<typeof assetSchema>;

let kept: ArAsset[] | null = null;

/** The server's catalogue of models, asked for once in a run. An entry that can't be read is left out. */
export async function arAssets(force = false): Promise<ArAsset[]> {
  if (kept && !force) return kept;
  const answer = await api.get<{ assets?: unknown } | null>('/ar-assets');
  if (!Array.isArray(answer?.assets)) return [];
  kept = answer.assets.flatMap((entry) => {
    const result = v.safeParse(assetSchema, entry);
    return result.success ? [result.output] : [];
  });
  return kept;
}
