import * as v from 'valibot';
import { sparseRecord } from '#/core/schema';
import { type Histories, HistoriesSchema } from './logs';
import type { HandedOver } from './repository';

export const TRANSFER_VERSION = 1;

/** The longest notes that a form takes. A received text beyond it would freeze the screens that show it. */
export const MAX_TEXT = 20_000;

export const withShortTexts = <Value>(value: Value): Value =>
  JSON.parse(JSON.stringify(value), (_, item) => (typeof item === 'string' ? item.slice(0, MAX_TEXT) : item));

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

const SetupSchema = sparseRecord({
  ...numbers('fps', 'bbMassG', 'hopPct', 'diameterMm', 'eMinJ', 'chronoFps', 'chronoMassG', 'shotHeightM', 'sightCm'),
  chronoLock: v.boolean(),
  fpsFrom: sparseRecord({ ...numbers('fps', 'massG'), at: v.string() }),
});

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
  zeros: v.array(ZeroSchema),
});

const ReplicaSchema = v.object({
  id: v.pipe(v.string(), v.regex(UUID)),
  ...v.entriesFromList(['name', 'brand', 'replicaModelKey', 'acquiredOn', 'buildJson', 'notes'], v.nullish(v.string())),
  kind: v.nullish(v.picklist(['primary', 'secondary'])),
  setup: v.nullish(SetupSchema),
  sight: v.nullish(SightSchema),
  hopMemories: v.nullish(v.array(v.unknown())),
  provenance: v.nullish(v.array(sparseRecord(texts('from', 'to', 'at', 'fingerprint')))),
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

export function assertPayload(payload: unknown): asserts payload is Received {
  if (!isPayload(payload)) throw new Error('The replica is not of a known form');
}
