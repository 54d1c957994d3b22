import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import * as v from 'valibot';
import { ApiError, api, apiPath } from '#/core/api';
import { logError } from '#/core/diagnostics/log';
import { parseJson } from '#/core/json';
import { trustedRecord } from '#/core/schema';
import { asJson, storedStrictly } from '#/core/stored';
import { database, now, write } from './database';
import { readHistories } from './logs';
import {
  assertPayload,
  type ExportPayload,
  isPayload,
  MAX_TEXT,
  mayPass,
  TRANSFER_VERSION,
  withoutImpossibleFigures,
  withShortTexts,
} from './payload';
import { get, type HandedOver, importMarcadora, type ProvenanceEntry } from './repository';

/** A code that is out for one of this device's replicas. */
export interface PendingTransfer {
  marcadoraId: string;
  code: string;
  expiresAt: string;
}

const shortText = v.pipe(
  v.string(),
  v.transform((text) => text.slice(0, MAX_TEXT)),
);

/** The server makes it of what the sender's app said, unchecked. */
const ContentsSchema = v.object({
  name: v.nullish(shortText, ''),
  brand: v.nullish(shortText, null),
  kind: v.nullish(v.picklist(['primary', 'secondary']), 'primary'),
  counts: v.object(v.entriesFromList(['chrono', 'maintenance', 'bbs', 'usage'], v.number())),
  /** How many owners it had. */
  provenance: v.nullish(v.number(), 0),
});

export interface TransferPreview {
  status: 'pending' | 'claimed' | 'expired' | 'not_found';
  expires_at?: string;
  /** Missing where it is not of a known form. */
  preview?: v.InferOutput<typeof ContentsSchema>;
}

const createdAnswer = v.object({
  code: v.pipe(v.string(), v.nonEmpty()),
  expires_at: v.fallback(v.string(), ''),
});

interface Claimed {
  /** Unchecked: `importTransfer` takes it as it came. */
  payload: unknown;
  fingerprint: string;
}

export type TransferClaim =
  | ({ status: 'claimed' } & Claimed)
  | { status: 'not_found' | 'gone' }
  /** This device gave out the code itself. */
  | { status: 'own'; marcadoraId: string };

/** Null when there is no such replica. Its JSON text is also the backup that the owner can copy. */
export async function buildExportPayload(id: string, callsign: string): Promise<ExportPayload | null> {
  const replica = await get(id);
  if (!replica) return null;
  const { name, brand, kind, replicaModelKey, acquiredOn, setup, buildJson, sight, hopMemories, provenance, notes } =
    replica;
  return {
    version: TRANSFER_VERSION,
    from_callsign: callsign,
    marcadora: {
      id,
      name,
      brand,
      kind,
      replicaModelKey,
      acquiredOn,
      setup,
      buildJson,
      sight,
      hopMemories,
      provenance,
      notes,
    },
    histories: await readHistories(id),
  };
}

export const fingerprint = (payload: ExportPayload): string => bytesToHex(sha256(utf8ToBytes(JSON.stringify(payload))));

export async function createTransfer(payload: ExportPayload, digest: string) {
  // The buyer's app would refuse it, and the replica would be with nobody.
  assertPayload(payload);
  return v.parse(createdAnswer, await api.post('/me/equipment/transfers', { payload, fingerprint: digest }));
}

export async function previewTransfer(code: string): Promise<TransferPreview> {
  try {
    const { status, expires_at, preview } = await api.get<TransferPreview>(apiPath`/me/equipment/transfers/${code}`);
    const contents = v.safeParse(ContentsSchema, preview);
    return { status, expires_at, preview: contents.success ? contents.output : undefined };
  } catch (error) {
    if (error instanceof ApiError && error.status === 404) return { status: 'not_found' };
    throw error;
  }
}

// The server hands a replica out once. From then on its answer is kept here, on the device and in hand should the
// device be full, until the replica is written.
let inHand: (Claimed & { code: string }) | null = null;
const answerText = ({ payload, fingerprint }: Claimed) => JSON.stringify({ payload, fingerprint });

/** Asking again for a code whose replica could not be written gives the same answer again. */
export async function claimTransfer(code: string, receiver: string): Promise<TransferClaim> {
  const own = (await listPending()).find((pending) => pending.code === code);
  if (own) return { status: 'own', marcadoraId: own.marcadoraId };
  const kept = inHand?.code === code ? inHand : (await keptClaims()).find((claim) => claim.code === code);
  if (kept) return { status: 'claimed', payload: kept.payload, fingerprint: kept.fingerprint };
  try {
    const { payload, fingerprint } = await api.post<Claimed>(apiPath`/me/equipment/transfers/${code}/claim`);
    if (!mayPass(payload)) throw new Error('The replica is not of a known form');
    inHand = { code, payload, fingerprint };
    if (await hasArrived(inHand)) {
      inHand = null;
      return { status: 'gone' };
    }
    await keepClaim(code, receiver, { payload, fingerprint });
    return { status: 'claimed', payload, fingerprint };
  } catch (error) {
    if (error instanceof ApiError && error.status === 404) return { status: 'not_found' };
    if (error instanceof ApiError && error.status === 410) return { status: 'gone' };
    throw error;
  }
}

/** Taken in again, a replica would lose what its new owner has changed since. */
async function hasArrived({ payload, fingerprint }: Claimed): Promise<boolean> {
  const replica = isPayload(payload) ? await get(payload.marcadora.id) : null;
  return replica?.provenance.some((entry) => entry.fingerprint === fingerprint) ?? false;
}

async function keepClaim(code: string, receiver: string, answer: Claimed): Promise<void> {
  const sql = 'INSERT OR REPLACE INTO claimed_transfer (id, receiver, answer_json) VALUES (?, ?, ?)';
  try {
    await write((db) => db.run(sql, [code, receiver, answerText(answer)]));
  } catch (error) {
    logError('equipment.transfer.keep', error);
  }
}

async function keptClaims(): Promise<(Claimed & { code: string; receiver: string })[]> {
  const rows = await (await database()).all<{ id: string; receiver: string; answer_json: string }>(
    'SELECT * FROM claimed_transfer',
  );
  return rows.map(({ id, receiver, answer_json }) => ({
    code: id,
    receiver,
    ...(parseJson(answer_json) as Claimed),
  }));
}

/** Writes the replicas that were claimed in an earlier run and didn't get into the registry. Drops those that never will. */
export async function finishClaims(): Promise<void> {
  for (const { code, payload, receiver, fingerprint } of await keptClaims()) {
    try {
      if (mayPass(payload)) await importPayload(payload, receiver, fingerprint);
      else await write((db) => db.run('DELETE FROM claimed_transfer WHERE id = ?', [code]));
    } catch (error) {
      logError('equipment.transfer.import', error);
    }
  }
}

/** Gives the replica's id. */
export async function importPayload(payload: unknown, receiver: string, fingerprint: string): Promise<string> {
  assertPayload(payload);
  const { marcadora, histories, from_callsign } = withShortTexts(payload);
  const entry: ProvenanceEntry = { from: from_callsign || '', to: receiver || '', at: now(), fingerprint };
  const replica: HandedOver = {
    id: marcadora.id,
    name: marcadora.name ?? '',
    brand: marcadora.brand ?? '',
    kind: marcadora.kind ?? 'primary',
    replicaModelKey: marcadora.replicaModelKey ?? null,
    acquiredOn: marcadora.acquiredOn ?? '',
    setup: withoutImpossibleFigures(marcadora.setup ?? {}),
    buildJson: marcadora.buildJson ?? null,
    sight: marcadora.sight ?? null,
    hopMemories: marcadora.hopMemories ?? [],
    provenance: [...(marcadora.provenance ?? []), entry],
    notes: marcadora.notes ?? null,
  };
  const answer = answerText({ payload, fingerprint });
  await importMarcadora(replica, histories ?? {}, async (db) => {
    await db.run('DELETE FROM claimed_transfer WHERE answer_json = ?', [answer]);
  });
  if (inHand && answerText(inHand) === answer) inHand = null;
  // A code that was out for it belongs to the time before. Should it stay, it does nothing to a replica in use.
  await clearPending(replica.id).catch((error) => logError('equipment.transfer.pending', error));
  return replica.id;
}

type PendingMap = Record<string, { code: string; expiresAt: string }>;
const pendingCodes = storedStrictly('halvorex.equipment.pendingTransfers', asJson(trustedRecord<PendingMap>(), {}));

export async function setPending(id: string, code: string, expiresAt: string): Promise<void> {
  await pendingCodes.update((map) => ({ ...map, [id]: { code, expiresAt } }));
}

export async function clearPending(id: string): Promise<void> {
  await pendingCodes.update(({ [id]: _cleared, ...others }) => others);
}

export async function listPending(): Promise<PendingTransfer[]> {
  return Object.entries(await pendingCodes.read()).map(([marcadoraId, pending]) => ({ marcadoraId, ...pending }));
}
