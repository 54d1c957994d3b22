import type { Event } from 'nostr-tools/pure';
import { hexToBytes } from 'nostr-tools/utils';
import * as v from 'valibot';
import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import { runExclusive } from '#/core/exclusive';
import { parseJson } from '#/core/json';
import { type Form, storedStrictly } from '#/core/stored';
import { buildLocationEvent, hasPassed, KIND_LOCATION, parseLocationEvent } from '#/grouptrack/protocol/events';
import { coordsToLocationPayload, type LocationPayload } from '#/grouptrack/protocol/payload';
import { nowSec } from '#/grouptrack/tracks/time';
import { appendBatch } from '#/grouptrack/tracks/trackStore';
import { backgroundLocation } from '#/platform/sensors/backgroundLocation';
import type { LocationDelivery } from '#/platform/sensors/contract';
import { location } from '#/platform/sensors/location';
import { appState } from '#/platform/system/appState';
import { BACKGROUND_TASK, getActiveGroup } from './activeGroup';
import { isFromPeer, peerPoint } from './peerEvents';
import { RelayPool } from './relayPool';

const descriptorSchema = v.object({
  groupId: v.string(),
  skHex: v.string(),
  pubkey: v.string(),
  alias: v.string(),
  relays: v.array(v.string()),
  expiresAt: v.number(),
  isOwner: v.boolean(),
  recording: v.boolean(),
  notifTitle: v.string(),
  notifBody: v.string(),
});

/** All that the task needs: the system may start the app for the task alone. */
export type BgDescriptor = v.InferOutput<typeof descriptorSchema>;

const asDescriptor: Form<BgDescriptor | null> = {
  parse(text) {
    if (text === null) return null;
    const result = v.safeParse(descriptorSchema, parseJson(text));
    if (result.success) return result.output;
    // Not the parser's own error, which may quote the secret key.
    throw new Error('The stored descriptor is damaged');
  },
  format: (descriptor) => descriptor && JSON.stringify(descriptor),
};

const storedDescriptor = storedStrictly('halvorex.grouptrack.bg', asDescriptor);

const NOTIFICATION_COLOR = '#57f08a';

/** The task's own connections, and the descriptor that they serve. */
let current: { pool: RelayPool; descriptor: BgDescriptor } | null = null;

const logAs = (type: string) => (error: unknown) => logError(type, error);

/** A start that is still under way must not outlast the stop that follows it. */
const inTurn = <Result>(job: () => Promise<Result>) => runExclusive(BACKGROUND_TASK, job);

function isToBeRecorded(event: Event): boolean {
  return Boolean(current?.descriptor.recording && !appState.isActive() && isFromPeer(event, current.descriptor));
}

function recordPeer(event: Event, groupId: string): void {
  const report = parseLocationEvent(event, groupId);
  const point = report && peerPoint(report);
  if (point) appendBatch(groupId, [point]).catch(logAs('grouptrack.bg.recv_record'));
}

function ensurePool(descriptor: BgDescriptor): RelayPool {
  const { groupId, relays } = descriptor;
  if (current?.descriptor.groupId === groupId) {
    current.descriptor = descriptor;
    return current.pool;
  }
  closePool();
  const pool = new RelayPool(relays);
  current = { pool, descriptor };
  const filter = { kinds: [KIND_LOCATION], '#d': [groupId] };
  pool.subscribe(filter, (event) => recordPeer(event, groupId), { wants: isToBeRecorded });
  return pool;
}

function closePool(): void {
  current?.pool.close();
  current = null;
}

export const writeBgDescriptor = (descriptor: BgDescriptor): Promise<void> =>
  inTurn(() => storedDescriptor.write(descriptor)).catch(logAs('grouptrack.bg.write'));

export function syncBackgroundRecording(recording: boolean): void {
  if (current) current.descriptor = { ...current.descriptor, recording };
}

export const isGroupBackgroundRunning = (): Promise<boolean> =>
  backgroundLocation.isRunning(BACKGROUND_TASK).catch(() => false);

/** Whether the task runs afterwards. Android lets it start only while the app is in front. */
export const startGroupBackground = (descriptor: BgDescriptor): Promise<boolean> =>
  inTurn(async () => {
    if (!backgroundLocation.isAvailable || !(await location.hasPermission())) return false;
    await storedDescriptor.write(descriptor);
    ensurePool(descriptor);
    if (await isGroupBackgroundRunning()) return true;
    await backgroundLocation.start(BACKGROUND_TASK, {
      intervalMs: conf.groupTrack.bgPingIntervalSec * 1000,
      notification: { title: descriptor.notifTitle, body: descriptor.notifBody, color: NOTIFICATION_COLOR },
    });
    return true;
  }).catch((error) => {
    logError('grouptrack.bg.start', error);
    return false;
  });

export const stopGroupBackground = (): Promise<void> =>
  inTurn(async () => {
    if (await isGroupBackgroundRunning()) {
      await backgroundLocation.stop(BACKGROUND_TASK).catch(logAs('grouptrack.bg.stop'));
    }
    closePool();
    await storedDescriptor.write(null).catch(() => {});
  });

async function publishOwn(descriptor: BgDescriptor, payload: LocationPayload): Promise<void> {
  const { skHex, groupId, expiresAt, alias, isOwner } = descriptor;
  const fields = { groupId, expiresAt, alias, role: isOwner ? 'owner' : 'member', payload } as const;
  await ensurePool(descriptor).publish(buildLocationEvent(hexToBytes(skHex), fields));
}

/** The task's body. In the background timers run only until it has ended, so it waits for all that it starts. */
export async function runGroupTask({ error, positions }: LocationDelivery): Promise<void> {
  if (error) return logError('grouptrack.bg.task', error);
  const position = positions.at(-1);
  const descriptor = position && (await inTurn(storedDescriptor.read).catch(logAs('grouptrack.bg.read')));
  if (!position || !descriptor) return;
  if (hasPassed(descriptor.expiresAt, nowSec())) return stopGroupBackground();
  // There the feed does the work.
  if (appState.isActive()) return;

  const payload = coordsToLocationPayload(position, position.at);
  getActiveGroup()?.feed.takeBackgroundFix(payload);
  await publishOwn(descriptor, payload).catch(logAs('grouptrack.bg.publish'));
  if (!descriptor.recording) return;
  const { groupId, pubkey, alias } = descriptor;
  await appendBatch(groupId, [{ pubkey, alias, isSelf: true, ...payload }]).catch(logAs('grouptrack.bg.record'));
  await current?.pool.catchUp();
}
