import * as v from 'valibot';
import type { AssetRef } from '#/platform/media/contract';
import manifest from '../../../assets/registry/manifest.json';
import { MODEL_FILES, SOUND_FILES } from './files';

const numberOr = (fallback: number) => v.fallback(v.number(), fallback);
const maybe = <Schema extends v.GenericSchema>(schema: Schema) => v.fallback(v.optional(schema), undefined);

const entrySchema = v.object({
  key: v.pipe(v.string(), v.nonEmpty()),
  name: v.string(),
  category: v.picklist(['target', 'structure', 'vehicle']),
  family: v.picklist(['target', 'prop']),
  glb: v.string(),
  scale: numberOr(1),
  /** The model's own turn, in degrees. */
  yaw: numberOr(0),
  anchorY: numberOr(0),
  /** How far in front of a figure its hit marks are drawn. */
  markZ: numberOr(0.05),
  idleClip: maybe(v.string()),
  clips: v.fallback(v.array(v.string()), []),
  /** A prop that has one stops shots with a box of this half width and `height`. */
  halfW: maybe(v.number()),
  height: numberOr(2),
  sounds: maybe(v.object({ ambient: v.optional(v.boolean()), impact: v.optional(v.boolean()) })),
});

export type RegistryEntry = Readonly<v.InferOutput<typeof entrySchema>>;

/** The valid entries, each with whatever else the manifest says about the model's making. */
export function readManifest(list: unknown): RegistryEntry[] {
  if (!Array.isArray(list)) return [];
  return list.flatMap((element) => {
    const result = v.safeParse(entrySchema, element);
    return result.success ? [{ ...element, ...result.output }] : [];
  });
}

export const REGISTRY: readonly RegistryEntry[] = readManifest(manifest);

export const registryByKey = (key?: string | null): RegistryEntry | undefined =>
  REGISTRY.find((entry) => entry.key === key);

export const registrySrc = (key?: string | null): AssetRef | undefined => MODEL_FILES[`${key}.glb`];

export const registrySoundSrc = (key: string, slot: 'ambient' | 'impact'): AssetRef | undefined =>
  Object.entries(SOUND_FILES).find(([name]) => name.startsWith(`${key}.${slot}.`))?.[1];

export const registrySources = (): AssetRef[] =>
  REGISTRY.map(({ key }) => registrySrc(key)).filter((file) => file !== undefined);
