import * as v from 'valibot';
import { isRecord } from '#/core/json';
import { sparseRecord } from '#/core/schema';
import { type Histories, HistoriesSchema } from './logs';
import { SPEEDS_AND_MASSES } from './reading';
import type { HandedOver, ShotSetup } from './repository';

export const TRANSFER_VERSION = 1;

/** The longest notes that a form takes. A received text beyond it would freeze the screens that show it. */
export const MAX_TEXT = 20_000;

export const withShortTexts = <Value>(value: Value): Value =>
  JSON.parse(JSON.stringify(value), (_, item) => (typeof item === 'string' ? item.slice(0, MAX_TEXT) : item));

export function withoutImpossibleFigures<Setup extends ShotSetup>(setup: Setup): Setup {
  const kept = { ...setup };
  for (const field of SPEEDS_AND_MASSES) if (!((kept[field] ?? 0) > 0)) delete kept[field];
  if (kept.before) kept.before = withoutImpossibleFigures(kept.before);
  return kept;
}

/** A replica on its way to another player. The order of the keys makes the text, and so the fingerprint. */
export interface ExportPayload {
  version: typeof TRANSFER_VERSION;
  from_callsign: string;
  marcadora: HandedOver;
  histories: Histories;
}

type Received = Partial<Omit<ExportPayload, 'marcadora' | 'histories'>> & {
  marcadora: Partial<HandedOver> & Pick<HandedOver, 'id'>;
  histories?: Partial<Histories>;
};

// Wider than `v.uuid`, which asks for a known version and variant.
const UUID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i;
const texts = (...names: string[]) => v.entriesFromList(names, v.string());
const numbers = (...names: string[]) => v.entriesFromList(names, v.number());
const finite = v.pipe(v.number(), v.finite());

// The bounds lie far beyond what the app writes. What gets past them is read again with every list of replicas.
const listOf = (item: v.GenericSchema, most: number) => v.pipe(v.array(item), v.maxLength(most));

/** For what is kept whole, with any keys that this version doesn't know. */
const upTo = (characters: number, schema: v.GenericSchema) =>
  v.pipe(
    v.unknown(),
    v.check((value) => JSON.stringify(value).length <= characters),
    schema,
  );

const SETUP = {
  ...numbers('fps', 'bbMassG', 'hopPct', 'diameterMm', 'eMinJ', 'chronoFps', 'chronoMassG', 'shotHeightM', 'sightCm'),
  chronoLock: v.boolean(),
  fpsFrom: sparseRecord({ ...numbers('fps', 'massG'), at: v.string() }),
};
const SetupSchema = sparseRecord({ ...SETUP, before: sparseRecord({ ...SETUP, since: v.string() }) });

const ZeroSchema = v.object({
  elevClicks: finite,
  windageClicks: finite,
  ...v.entriesFromList(['distM', 'fps', 'hopPct', 'bbMassG', 'heightCm'], v.nullish(v.number())),
  calibratedAt: v.nullish(v.string()),
});

const SightSchema = v.object({
  heightCm: finite,
  clickValue: finite,
  unit: v.picklist(['moa', 'mrad']),
  zeros: listOf(ZeroSchema, 100),
});

const ReplicaSchema = v.object({
  id: v.pipe(v.string(), v.regex(UUID)),
  ...v.entriesFromList(['name', 'brand', 'replicaModelKey', 'acquiredOn', 'buildJson', 'notes'], v.nullish(v.string())),
  kind: v.nullish(v.picklist(['primary', 'secondary'])),
  setup: v.nullish(upTo(MAX_TEXT, SetupSchema)),
  sight: v.nullish(upTo(MAX_TEXT, SightSchema)),
  hopMemories: v.nullish(listOf(v.unknown(), 100)),
  provenance: v.nullish(upTo(300_000, listOf(sparseRecord(texts('from', 'to', 'at', 'fingerprint')), 1000))),
});

const PayloadSchema = v.object({
  version: v.literal(TRANSFER_VERSION),
  from_callsign: v.nullish(v.string()),
  marcadora: ReplicaSchema,
  histories: v.nullish(HistoriesSchema),
});

/**
 * What another player's app sent is checked before any of it is written. Only checked: a parsed copy would have its keys
 * in another order, and so another fingerprint.
 */
export const isPayload = (payload: unknown): payload is Received => v.is(PayloadSchema, payload);

/** Now, or after an update of the app. */
export const mayPass = (payload: unknown): boolean =>
  isPayload(payload) ||
  (isRecord(payload) && typeof payload.version === 'number' && payload.version > TRANSFER_VERSION);

export function assertPayload(payload: unknown): asserts payload is Received {
  if (!isPayload(payload)) throw new Error('The replica is not of a known form');
}
