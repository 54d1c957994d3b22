/*
 * Lets one account hand a replica to another by means of a short code. An offer is checked, stored
 * with a small preview and answered with its code; any member who knows the code can see the
 * preview, and the first to claim it gets the payload. Looking up a code or adding an offer first
 * empties what has expired, so a transfer's status can be read from `claimedBy` and `payload`
 * alone. The record itself stays in the list after its payload is gone.
 */
import { createHash, randomInt } from 'node:crypto';
import type { Accounts } from '../account/accounts';
import type { JsonRecord, Routes } from '../http/app';
import { HttpError } from '../http/error';
import { isRecord } from '../http/input';
import { createLimiter } from '../http/limiter';
import type { Store } from '../store';

interface Transfer {
  code: string;
  expiresAt: number;
  /** The account that has it. */
  claimedBy: string | null;
  /** Gone once the code has expired. */
  payload: JsonRecord | null;
  fingerprint: string;
  preview: JsonRecord;
}

/** Without the characters that are easily taken for one another. */
const ALPHABET = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789';
const CODE_LENGTH = 8;
const LIFETIME_MS = 24 * 60 * 60_000;
/** Each may hold years of history, and is kept for as long as its code lives. */
const MOST_BY_ONE_OWNER = 30;
const HISTORIES = ['chrono', 'maintenance', 'bbs', 'usage'];

/**
 * Eight places with 31 characters each give about 8.5 × 10¹¹ codes. They come from the crypto
 * module's generator because a member needs nothing but the code to claim.
 */
const newCode = () => Array.from({ length: CODE_LENGTH }, () => ALPHABET[randomInt(ALPHABET.length)]).join('');

const countOf = (list: unknown) => (Array.isArray(list) ? list.length : 0);

/**
 * Doubles as the check of the payload's shape: without a `marcadora` that has a string `id` there
 * is no offer. Missing histories merely count as 0.
 */
function previewOf({ marcadora, histories }: JsonRecord): JsonRecord {
  if (!isRecord(marcadora) || typeof marcadora.id !== 'string') {
    throw new HttpError(422, 'invalid_payload', 'This is not a replica that can be handed over.');
  }
  const lists = isRecord(histories) ? histories : {};
  return {
    name: marcadora.name ?? '',
    brand: marcadora.brand ?? null,
    kind: marcadora.kind ?? 'primary',
    counts: Object.fromEntries(HISTORIES.map((name) => [name, countOf(lists[name])])),
    provenance: countOf(marcadora.provenance),
  };
}

export function transferRoutes(store: Store, accounts: Accounts, clock: () => number): Routes {
  const transfers = store.list<Transfer>('transfers');
  const offers = createLimiter(MOST_BY_ONE_OWNER, LIFETIME_MS, clock);

  // Only the payload goes. The record stays, so that an old code is answered with `expired` and
  // not with a 404.
  function dropExpired() {
    for (const transfer of transfers) if (transfer.expiresAt <= clock()) transfer.payload = null;
  }

  function find(code: string | undefined): Transfer {
    dropExpired();
    const transfer = transfers.find((candidate) => candidate.code === code);
    if (!transfer) throw new HttpError(404, 'unknown_code', 'No transfer was found for that code.');
    return transfer;
  }

  // The claim is looked at first, so a claimed transfer remains `claimed` even after its payload
  // has been dropped.
  const statusOf = ({ claimedBy, payload }: Transfer) => (claimedBy ? 'claimed' : payload ? 'pending' : 'expired');

  return {
    'POST /me/equipment/transfers': accounts.member(({ id }, { body }) => {
      const { payload, fingerprint } = body;
      if (!isRecord(payload) || payload.version !== 1) {
        throw new HttpError(422, 'invalid_payload', 'This is not a replica that can be handed over.');
      }
      const preview = previewOf(payload);
      const digest = createHash('sha256').update(JSON.stringify(payload)).digest('hex');
      if (fingerprint !== digest) {
        throw new HttpError(422, 'fingerprint_mismatch', 'The replica arrived damaged. Try again.');
      }
      // Comes after the checks, so a damaged or malformed replica uses up none of the owner's
      // allowance.
      offers.take(id);
      dropExpired();
      const transfer = {
        code: newCode(),
        expiresAt: clock() + LIFETIME_MS,
        claimedBy: null,
        payload,
        fingerprint: digest,
        preview,
      };
      transfers.push(transfer);
      return { json: { code: transfer.code, expires_at: new Date(transfer.expiresAt).toISOString() } };
    }),

    'GET /me/equipment/transfers/:code': accounts.member((_account, { params }) => {
      const transfer = find(params.code);
      const { expiresAt, preview } = transfer;
      return { json: { status: statusOf(transfer), expires_at: new Date(expiresAt).toISOString(), preview } };
    }),

    'POST /me/equipment/transfers/:code/claim': accounts.member((claimer, { params }) => {
      const transfer = find(params.code);
      const { payload, fingerprint, claimedBy } = transfer;
      // The answer may get lost on its way: whoever claimed the replica may ask for it again.
      if (!payload || (claimedBy && claimedBy !== claimer.id)) {
        throw new HttpError(410, 'gone', 'That code was already claimed or has expired.');
      }
      transfer.claimedBy = claimer.id;
      return {
        json: { status: 'claimed', payload, fingerprint },
        // Puts back what stood there before this claim. After a first claim that is null, and the
        // code is pending again; after a repeated one it is the claimer's own id, so a lost second
        // answer does not free the replica for others.
        undelivered: () => {
          transfer.claimedBy = claimedBy;
          store.save();
        },
      };
    }),
  };
}
