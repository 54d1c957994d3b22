import * as v from 'valibot';
import { ApiError, getAuthToken } from '#/core/api';
import { conf } from '#/core/conf';
import { runExclusive } from '#/core/exclusive';
import { asJson, stored } from '#/core/stored';
import * as server from './inboxApi';

export type Reader = string | number;

const marksSchema = v.object({
  /** All notifications up to this id are read; 0 for none. */
  upTo: v.number(),
  ids: v.array(v.number()),
});
type Marks = v.InferOutput<typeof marksSchema>;

const NONE: Marks = { upTo: 0, ids: [] };

/** What was read here and the server has not confirmed. It is kept by reader, through restarts and sign-outs. */
const unconfirmed = stored('halvorex.notifs.marks', asJson(v.record(v.string(), marksSchema), {}));

const marksOf = async (reader: Reader): Promise<Marks> => (await unconfirmed.read())[reader] ?? NONE;

const change = (reader: Reader, next: (marks: Marks) => Marks) =>
  unconfirmed.update((all) => ({ ...all, [reader]: next(all[reader] ?? NONE) }));

/** Tells of a notification whether it was read here, for a record from a server that may not know. */
export async function readHere(reader: Reader): Promise<(id: number) => boolean> {
  const { upTo, ids } = await marksOf(reader);
  return (id) => id <= upTo || ids.includes(id);
}

async function confirmOne(id: number, token: string): Promise<void> {
  await server.markRead(id, token).catch((error) => {
    // The server has deleted it.
    if (!(error instanceof ApiError && error.status === 404)) throw error;
  });
}

async function confirmUpTo(upTo: number, token: string): Promise<void> {
  const newer = await server.getNotifications({ afterId: upTo, unread: true, limit: 1 }, token);
  if (newer.sent === 0) return void (await server.markAllRead(token));
  // "All" would take along what has come since and nobody has read.
  for (let beforeId = upTo + 1; ; ) {
    const query = { beforeId, unread: true, limit: conf.notifications.forward_limit };
    const { records } = await server.getNotifications(query, token);
    const ids = records.map(({ id }) => id).filter((id) => id < beforeId);
    if (ids.length === 0) return;
    await Promise.all(ids.map((id) => confirmOne(id, token)));
    beforeId = Math.min(...ids);
  }
}

/**
 * Nobody waits for it, and what fails is left for the next sync. `token` is the reader's: by the time of a call, someone
 * else may have signed in.
 */
function tellServer(reader: Reader, { upTo, ids }: Marks, token: string | null): void {
  if (!token) return;
  const tell = (call: Promise<void>, confirmed: (marks: Marks) => Marks) =>
    void call.then(() => change(reader, confirmed)).catch(() => {});
  for (const id of ids) {
    tell(confirmOne(id, token), (marks) => ({ ...marks, ids: marks.ids.filter((other) => other !== id) }));
  }
  const inTurn = () => runExclusive('read marks', () => confirmUpTo(upTo, token));
  if (upTo > 0) tell(inTurn(), (marks) => (marks.upTo === upTo ? { ...marks, upTo: 0 } : marks));
}

export async function addMark(reader: Reader, id: number): Promise<void> {
  const token = getAuthToken();
  await change(reader, ({ upTo, ids }) => ({ upTo, ids: [...ids, id] }));
  tellServer(reader, { upTo: 0, ids: [id] }, token);
}

export async function addMarkOnAll(reader: Reader, upTo: number): Promise<void> {
  const token = getAuthToken();
  await change(reader, () => ({ upTo, ids: [] }));
  tellServer(reader, { upTo, ids: [] }, token);
}

/** Tells the server again of what it has not confirmed, and the caller how many that may be. */
export async function repeatMarks(reader: Reader, token: string | null): Promise<number> {
  const marks = await marksOf(reader);
  tellServer(reader, marks, token);
  return marks.upTo > 0 ? Number.POSITIVE_INFINITY : marks.ids.length;
}
