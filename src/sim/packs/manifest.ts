import * as v from 'valibot';

export const INDEX_FILE = 'index.json';
/** Ends the name of everything in the packs folder that is only there during a change. */
export const TEMPORARY = '.tmp';

/** Each level is a row on the screen, and each model's files are looked up at every start. */
const MAX_LISTED = 500;
const MAX_LODS = 8;

const isOneName = (name: string) => !/^\.{0,2}$|[/\\\0]/.test(name);

/** A pack's id names its folder, beside the index and the temporary folders. */
export const packIdOk = (id: string): boolean => isOneName(id) && id !== INDEX_FILE && !id.endsWith(TEMPORARY);

/** The path in its plain form, or null if it could lead out of the folder that it starts from. */
export function pathInside(path: string): string | null {
  const names = path.split('/').filter((name) => name !== '' && name !== '.');
  const isAbsolute = /^(\/|[a-z]:)/i.test(path);
  return !isAbsolute && names.length > 0 && names.every(isOneName) ? names.join('/') : null;
}

const text = v.pipe(v.string(), v.nonEmpty());
const finite = v.pipe(v.number(), v.finite());
const packFile = v.pipe(v.string(), v.transform(pathInside), v.string());
/** A detail that the model can do without. */
const hint = <Schema extends v.GenericSchema>(schema: Schema) => v.fallback(v.optional(schema), undefined);

const modelSchema = v.object({
  key: text,
  /** Relative to the pack's folder. */
  glb: packFile,
  sha1: text,
  /** Coarser files, each used from its distance in metres on. */
  lods: v.nullish(v.pipe(v.array(v.object({ from: finite, glb: packFile })), v.maxLength(MAX_LODS))),
  scale: hint(finite),
  yaw: hint(finite),
  anchorY: hint(finite),
  idleClip: hint(v.string()),
  clips: hint(v.array(v.union([v.string(), v.object({ name: v.string() })]))),
  category: hint(v.string()),
});

const levelSchema = v.looseObject({ id: text, type: v.picklist(['balloon', 'range', 'wave', 'zombie', 'soldier']) });

export const manifestSchema = v.looseObject({
  manifest_version: v.literal(1),
  app: v.literal('halvorex-content-pack'),
  id: text,
  name: text,
  version: text,
  category: text,
  models: v.pipe(v.array(modelSchema), v.maxLength(MAX_LISTED)),
  sounds: v.array(v.unknown()),
  levels: v.pipe(v.array(levelSchema), v.nonEmpty(), v.maxLength(MAX_LISTED)),
});

const installedSchema = v.object({
  id: v.pipe(v.string(), v.check(packIdOk)),
  version: text,
  installedAt: finite,
  dir: text,
  manifest: manifestSchema,
});

export type PackModelEntry = v.InferOutput<typeof modelSchema>;
/** As its author wrote it. The challenge catalogue checks the rest. */
export type PackLevel = v.InferOutput<typeof levelSchema>;
export type PackManifest = v.InferOutput<typeof manifestSchema>;
export type InstalledPack = v.InferOutput<typeof installedSchema>;

export const manifestOk = (value: unknown): boolean => v.is(manifestSchema, value);
export const installedPackOk = (value: unknown): boolean => v.is(installedSchema, value);

export const sanitizeInstalled = (value: unknown): InstalledPack[] =>
  Array.isArray(value) ? value.filter(installedPackOk).map((pack) => v.parse(installedSchema, pack)) : [];
