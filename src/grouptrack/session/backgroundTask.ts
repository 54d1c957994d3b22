import type { Event } from 'nostr-tools/pure';
import { hexToBytes } from 'nostr-tools/utils';
import * as v from 'valibot';
import { conf } from '#/core/conf';
import { logAs, logError } from '#/core/diagnostics/log';
import { runExclusive } from '#/core/exclusive';
import { parseJson } from '#/core/json';
import { type Form, storedStrictly } from '#/core/stored';
import {
  amIKicked,
  buildLocationEvent,
  type ControlState,
  endFor,
  type GroupEnd,
  hasPassed,
  KIND_CONTROL,
  KIND_LOCATION,
  parseControlEvent,
  parseLocationEvent,
} from '#/grouptrack/protocol/events';
import { clearSessionKey } from '#/grouptrack/protocol/keys';
import { coordsToLocationPayload, type LocationPayload } from '#/grouptrack/protocol/payload';
import { nowSec } from '#/grouptrack/tracks/time';
import { appendBatch } from '#/grouptrack/tracks/trackStore';
import { backgroundLocation } from '#/platform/sensors/backgroundLocation';
import type { LocationDelivery } from '#/platform/sensors/contract';
import { location } from '#/platform/sensors/location';
import { appState } from '#/platform/system/appState';
import { BACKGROUND_TASK, getActiveGroup } from './activeGroup';
import { sayGoodbye } from './lastWords';
import { isFromOwner, isFromPeer, peerPoint } from './peerEvents';
import { RelayPool } from './relayPool';
import { markEnded } from './sessionStore';
import { tellEnd } from './tellEnd';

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
  ownerPubkey: v.optional(v.string(), ''),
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

/** The task's own connections, the descriptor that they serve, and the owner's last word. */
let current: { pool: RelayPool; descriptor: BgDescriptor; control: ControlState | null } | null = null;

/** The latest stop, with the goodbye that may follow it. */
let lastStop: Promise<unknown> | undefined;

/**
 * A task that Android brought back with a new process has lost its interval, and perhaps its notification. One that began
 * with the phone's location switched off gets no positions. Either is started again.
 */
let isWellStarted = false;

/** A start that is still under way must not outlast the stop that follows it. */
const inTurn = <Result>(job: () => Promise<Result>) => runExclusive(BACKGROUND_TASK, job);

function wants(event: Event): boolean {
  if (!current) return false;
  const { descriptor, control } = current;
  if (event.kind === KIND_CONTROL) return isFromOwner(event, descriptor, control);
  const records = descriptor.recording && !appState.isActive();
  return records && isFromPeer(event, descriptor) && !amIKicked(control, event.pubkey);
}

/** A removal or the group's end stops the sharing in the pocket too. */
function followOwner(event: Event): void {
  if (!current) return;
  const { descriptor } = current;
  const control = parseControlEvent(event, descriptor.ownerPubkey);
  current.control = control;
  const group = getActiveGroup();
  const end = endFor(descriptor.pubkey, control, nowSec());
  if (group) group.feed.takeBackgroundControl(event);
  else if (end) lastStop = endAlone(descriptor, end).catch(logAs('grouptrack.bg.end'));
}

/** For an app that was started anew and has not gone back to the group. */
async function endAlone(descriptor: BgDescriptor, end: GroupEnd): Promise<void> {
  await stopGroupBackground();
  tellEnd(end, descriptor.isOwner ? 'owner' : 'member');
  await markEnded(descriptor.groupId);
  await clearSessionKey(descriptor.groupId);
  await sayGoodbye(hexToBytes(descriptor.skHex), descriptor);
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
  current = { pool, descriptor, control: null };
  const receive = (event: Event) => (event.kind === KIND_CONTROL ? followOwner(event) : recordPeer(event, groupId));
  pool.subscribe({ kinds: [KIND_LOCATION, KIND_CONTROL], '#d': [groupId] }, receive, { wants });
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
    if (hasPassed(descriptor.expiresAt, nowSec())) return false;
    if (!backgroundLocation.isAvailable || !(await location.hasPermission())) return false;
    await storedDescriptor.write(descriptor);
    ensurePool(descriptor);
    if (isWellStarted && (await isGroupBackgroundRunning())) return true;
    isWellStarted = await backgroundLocation.start(BACKGROUND_TASK, {
      intervalMs: conf.groupTrack.bgPingIntervalSec * 1000,
      notification: { title: descriptor.notifTitle, body: descriptor.notifBody, color: NOTIFICATION_COLOR },
    });
    return true;
  }).catch((error) => {
    logError('grouptrack.bg.start', error);
    return false;
  });

/** From the call on nothing is sent, not even what is on its way. */
export function stopGroupBackground(): Promise<void> {
  closePool();
  const stop = inTurn(async () => {
    if (await isGroupBackgroundRunning()) {
      await backgroundLocation.stop(BACKGROUND_TASK).catch(logAs('grouptrack.bg.stop'));
    }
    isWellStarted = false;
    // A start that had its turn meanwhile has opened another.
    closePool();
    await storedDescriptor.write(null).catch(() => {});
  });
  lastStop = stop;
  return stop;
}

async function publishOwn(descriptor: BgDescriptor, payload: LocationPayload): Promise<void> {
  const { skHex, groupId, expiresAt, alias, isOwner } = descriptor;
  const fields = { groupId, expiresAt, alias, role: isOwner ? 'owner' : 'member', payload } as const;
  await ensurePool(descriptor).publish(buildLocationEvent(hexToBytes(skHex), fields));
}

/** The task's body. In the background timers run only until it has ended, so it waits for all that it starts. */
export async function runGroupTask({ error, positions }: LocationDelivery): Promise<void> {
  if (error) return logError('grouptrack.bg.task', error);
  const position = positions.at(-1);
  const stopBefore = lastStop;
  const descriptor = position && (await inTurn(storedDescriptor.read).catch(logAs('grouptrack.bg.read')));
  if (!position || !descriptor || lastStop !== stopBefore) return;
  if (hasPassed(descriptor.expiresAt, nowSec())) {
    return getActiveGroup() ? stopGroupBackground() : endAlone(descriptor, 'expired');
  }
  // While the app is in front, its feed sends. One that was started anew has none until its player goes back to the group.
  if (appState.isActive() && getActiveGroup()) return;

  const payload = coordsToLocationPayload(position, position.at);
  getActiveGroup()?.feed.takeBackgroundFix(payload);
  await publishOwn(descriptor, payload).catch(logAs('grouptrack.bg.publish'));
  if (lastStop !== stopBefore) return void (await lastStop);
  if (!descriptor.recording) return;
  const { groupId, pubkey, alias } = descriptor;
  await appendBatch(groupId, [{ pubkey, alias, isSelf: true, ...payload }]).catch(logAs('grouptrack.bg.record'));
  await current?.pool.catchUp();
}
