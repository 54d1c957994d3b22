import { isRecord } from '#/core/json';
import { hasKinds } from './database';
import { areHistories, type Histories } from './logs';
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

const UUID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i;
const texts = (...names: string[]) => Object.fromEntries(names.map((name) => [name, 'string']));
const numbers = (...names: string[]) => Object.fromEntries(names.map((name) => [name, 'number']));

const REPLICA = {
  ...texts('id', 'name', 'brand', 'kind', 'replicaModelKey', 'acquiredOn', 'buildJson', 'notes'),
  setup: 'object',
  sight: 'object',
  hopMemories: 'object',
  provenance: 'object',
};
const SETUP = {
  ...numbers('fps', 'bbMassG', 'hopPct', 'diameterMm', 'eMinJ', 'chronoFps', 'chronoMassG', 'shotHeightM', 'sightCm'),
  chronoLock: 'boolean',
  fpsFrom: 'object',
};
const DERIVATION = { ...numbers('fps', 'massG'), ...texts('at') };
const ZERO = {
  ...numbers('distM', 'elevClicks', 'windageClicks', 'fps', 'hopPct', 'bbMassG', 'heightCm'),
  ...texts('calibratedAt'),
};

const isSetup = (setup: unknown) => hasKinds(setup, SETUP) && hasKinds(setup.fpsFrom ?? {}, DERIVATION);

const isListOf = (value: unknown, kinds: Record<string, string>) =>
  Array.isArray(value) && value.every((item) => hasKinds(item, kinds));

const hasClicks = ({ elevClicks, windageClicks }: Record<string, unknown>) =>
  Number.isFinite(elevClicks) && Number.isFinite(windageClicks);

const isSight = (sight: unknown) =>
  isRecord(sight) &&
  Number.isFinite(sight.heightCm) &&
  Number.isFinite(sight.clickValue) &&
  (sight.unit === 'moa' || sight.unit === 'mrad') &&
  isListOf(sight.zeros, ZERO) &&
  (sight.zeros as Record<string, unknown>[]).every(hasClicks);

/** What another player's app sent is checked before any of it is written. */
export function isPayload(payload: unknown): payload is Received {
  if (!hasKinds(payload, { from_callsign: 'string' }) || payload.version !== TRANSFER_VERSION) return false;
  const { marcadora, histories } = payload;
  if (!hasKinds(marcadora, REPLICA) || !UUID.test(String(marcadora.id))) return false;
  const { kind, setup, sight, hopMemories, provenance } = marcadora;
  return (
    ['primary', 'secondary', undefined, null].includes(kind as string) &&
    isSetup(setup ?? {}) &&
    (sight == null || isSight(sight)) &&
    Array.isArray(hopMemories ?? []) &&
    isListOf(provenance ?? [], texts('from', 'to', 'at', 'fingerprint')) &&
    areHistories(histories ?? {})
  );
}

export function assertPayload(payload: unknown): asserts payload is Received {
  if (!isPayload(payload)) throw new Error('The replica is not of a known form');
}
