import { conf } from '#/core/conf';
import { logAs, logError } from '#/core/diagnostics/log';
import { runExclusive } from '#/core/exclusive';
import { wholeCharacters } from '#/grouptrack/protocol/alias';
import { encodeInvite, type GroupInvite } from '#/grouptrack/protocol/invite';
import {
  clearSessionKey,
  loadKicked,
  loadSessionKey,
  newGroupId,
  newSessionKey,
  type SessionKey,
  saveKicked,
  saveSessionKey,
} from '#/grouptrack/protocol/keys';
import { relaysOrDefault } from '#/grouptrack/protocol/relays';
import { TrackRecorder } from '#/grouptrack/tracks/recorder';
import { nowSec } from '#/grouptrack/tracks/time';
import { deleteRecording, pointsFor } from '#/grouptrack/tracks/trackStore';
import { appState } from '#/platform/system/appState';
import type { Unsubscribe } from '#/platform/unsubscribe';
import { type ActiveGroup, activeGroup, getActiveGroup } from './activeGroup';
import {
  type BgDescriptor,
  startGroupBackground,
  stopGroupBackground,
  syncBackgroundRecording,
  writeBgDescriptor,
} from './backgroundTask';
import { GroupTrackFeed, type SessionParams } from './feed';
import { sayGoodbye } from './lastWords';
import * as sessionStore from './sessionStore';
import { reportSession } from './telemetry';
import { tellEnd } from './tellEnd';

/** What Android shows while the position is shared from the background. */
export interface NotificationTexts {
  title: string;
  body: string;
}

interface SessionOptions {
  /** This phone records the group. */
  record?: boolean;
  notif?: NotificationTexts;
}

interface CreateOptions extends SessionOptions {
  name: string;
  alias: string;
  relays?: string[];
}

const DEFAULT_TEXTS: NotificationTexts = { title: 'Halvorex', body: 'Sharing live position' };

let background: { descriptor: () => BgDescriptor; unlisten: Unsubscribe } | null = null;

/** A sign-out may come at any moment: its `end` must find a session either whole or not begun. */
const inTurn = <Result>(job: () => Promise<Result>) => runExclusive('group session', job);

const fullSessionFromNow = () => nowSec() + conf.groupTrack.sessionHours * 3600;

function refuseSecondGroup(): void {
  if (getActiveGroup()) throw new Error('group_active');
}

export function activeInviteUri(): string | null {
  const group = getActiveGroup();
  return group && encodeInvite(group.invite);
}

export const createGroup = (options: CreateOptions): Promise<ActiveGroup> =>
  inTurn(async () => {
    refuseSecondGroup();
    const session = await newSessionKey();
    const params: SessionParams = {
      groupId: await newGroupId(),
      ownerPubkey: session.pubkey,
      name: wholeCharacters(options.name),
      expiresAt: fullSessionFromNow(),
      relays: relaysOrDefault(options.relays),
      session,
      alias: options.alias,
      isOwner: true,
    };
    return begin(params, inviteOf(params, options.record ?? false), options);
  });

export const joinGroup = (invite: GroupInvite, alias: string, options: SessionOptions = {}): Promise<ActiveGroup> =>
  inTurn(async () => {
    refuseSecondGroup();
    const { groupId, ownerPubkey, name, exp } = invite;
    // Whatever an invite says, the user has agreed to no more than one session's length.
    const expiresAt = Math.min(exp > 0 ? Math.ceil(exp) : Number.POSITIVE_INFINITY, fullSessionFromNow());
    const relays = relaysOrDefault(invite.relays);
    const session = await newSessionKey();
    const params = { groupId, ownerPubkey, name, expiresAt, relays, session, alias, isOwner: false };
    return begin(params, { ...invite, exp: expiresAt, relays }, options);
  });

/** Gives the active session if there is one, whatever its group, and null when the row's key is gone. */
export const resumeGroup = (row: sessionStore.GroupSessionRow, notif?: NotificationTexts) =>
  inTurn(async (): Promise<ActiveGroup | null> => {
    if (getActiveGroup()) return getActiveGroup();
    const session = await loadSessionKey(row.group_id);
    if (!session) {
      // The task has a copy of the key, and nothing else could stop it now.
      await stopGroupBackground();
      return null;
    }
    const params = paramsOf(row, session);
    const invite = inviteOf(params, params.isOwner && row.recording);
    return run(params, invite, { record: row.recording, notif }, await loadKicked(row.group_id));
  });

const paramsOf = (row: sessionStore.GroupSessionRow, session: SessionKey): SessionParams => ({
  groupId: row.group_id,
  ownerPubkey: row.owner_pubkey,
  name: row.name ?? '',
  expiresAt: row.expires_at,
  relays: row.relays,
  session,
  alias: row.alias ?? '',
  isOwner: row.role === 'owner',
});

function inviteOf({ groupId, ownerPubkey, name, expiresAt, relays }: SessionParams, rec: boolean): GroupInvite {
  return { v: conf.groupTrack.inviteVersion, groupId, ownerPubkey, name, exp: expiresAt, rec, relays };
}

/** The row comes first: should the app be killed, it is the only way back to a task that shares. */
async function begin(params: SessionParams, invite: GroupInvite, options: SessionOptions): Promise<ActiveGroup> {
  await saveSessionKey(params.groupId, params.session.skHex);
  const now = nowSec();
  await sessionStore.record({
    group_id: params.groupId,
    role: params.isOwner ? 'owner' : 'member',
    name: params.name,
    alias: params.alias,
    owner_pubkey: params.ownerPubkey,
    my_pubkey: params.session.pubkey,
    relays: params.relays,
    created_at: now,
    expires_at: params.expiresAt,
    status: 'active',
    last_active_at: now,
    recording: options.record ?? false,
  });
  return run(params, invite, options);
}

async function run(params: SessionParams, invite: GroupInvite, options: SessionOptions, kicked?: string[]) {
  const { groupId, isOwner } = params;
  const role = isOwner ? 'owner' : 'member';
  const recorder = new TrackRecorder(groupId, options.record ?? false);
  const descriptor = () => descriptorOf(params, recorder.isEnabled(), options.notif);
  const feed = new GroupTrackFeed({
    ...params,
    recording: isOwner && recorder.isEnabled(),
    kicked,
    onKicked: (keys) => saveKicked(groupId, keys),
    // The phone's location may have been off when the task began.
    onFirstFix: () => void startGroupBackground(descriptor()),
    onSample: (point) => recorder.sample(point),
    onStop: () => void takeFromBackground(),
    onEnd(reason) {
      tellEnd(reason, role);
      end().catch(logAs('grouptrack.end'));
    },
  });
  const group: ActiveGroup = { feed, invite, role, recorder, startedAt: nowSec() };
  activeGroup.set(group);
  await seedRecorder(group);
  // The feed may wait seconds for a relay. By then the phone is in the pocket, where Android starts no task.
  await handToBackground(group, descriptor);
  await feed.start();
  return group;
}

/** A recording that can't be read is no reason to share no position. */
async function seedRecorder({ recorder, invite }: ActiveGroup): Promise<void> {
  try {
    // Writes what is buffered, which the count would otherwise lose.
    await recorder.stop();
    recorder.seedFromStored(await pointsFor(invite.groupId));
  } catch (error) {
    logError('grouptrack.seed', error);
  }
}

function descriptorOf(params: SessionParams, recording: boolean, notif = DEFAULT_TEXTS): BgDescriptor {
  const { groupId, alias, relays, expiresAt, isOwner, ownerPubkey } = params;
  const { skHex, pubkey } = params.session;
  const texts = { notifTitle: notif.title, notifBody: notif.body };
  return { groupId, skHex, pubkey, alias, relays, expiresAt, isOwner, recording, ...texts, ownerPubkey };
}

async function handToBackground(group: ActiveGroup, descriptor: () => BgDescriptor): Promise<void> {
  const unlisten = appState.onChange(async (active) => {
    if (!active || !background) return;
    await startGroupBackground(descriptor());
    await seedRecorder(group);
  });
  background = { descriptor, unlisten };
  await startGroupBackground(descriptor());
}

async function takeFromBackground(): Promise<void> {
  background?.unlisten();
  background = null;
  await stopGroupBackground();
}

/** Whether this phone records. What the group's owner announces stays as it is. */
export const setRecording = (on: boolean): Promise<void> =>
  inTurn(async () => {
    const group = getActiveGroup();
    if (!group) return;
    group.recorder.setEnabled(on);
    if (background) await writeBgDescriptor(background.descriptor());
    syncBackgroundRecording(on);
    await sessionStore.setRecording(group.invite.groupId, on);
  });

/** Every step is taken whatever becomes of the others, so that nothing goes on sharing. The first failure is passed on. */
async function takeAll(steps: (() => Promise<unknown>)[]): Promise<void> {
  const failures: unknown[] = [];
  for (const step of steps) await step().catch((error) => failures.push(error));
  if (failures.length > 0) throw failures[0];
}

async function endActive(): Promise<void> {
  const group = getActiveGroup();
  if (!group) return;
  const { groupId } = group.invite;
  reportSession(group);
  const goodbye = group.feed.stop();
  await takeAll([
    takeFromBackground,
    () => group.recorder.stop(),
    () => sessionStore.markEnded(groupId),
    () => clearSessionKey(groupId),
    // The screens need not wait for the relays.
    async () => activeGroup.set(null),
    () => goodbye,
  ]);
}

async function endUnresumed(row: sessionStore.GroupSessionRow): Promise<void> {
  const session = await loadSessionKey(row.group_id).catch(() => null);
  await takeAll([
    () => sessionStore.markEnded(row.group_id),
    () => clearSessionKey(row.group_id),
    async () => session && sayGoodbye(session.sk, paramsOf(row, session)),
  ]);
}

/** A group whose hours were over while the app was closed could not end by itself. */
export async function endExpiredGroups(): Promise<void> {
  const running = getActiveGroup()?.invite.groupId;
  const isOver = ({ status, expires_at, group_id }: sessionStore.GroupSessionRow) =>
    status === 'active' && expires_at <= nowSec() && group_id !== running;
  await takeAll((await sessionStore.list()).filter(isOver).map((row) => () => endUnresumed(row)));
}

export const end = (): Promise<void> => inTurn(endActive);

/** Also a group that was not resumed after a restart: its task still shares, and the next user could resume it. */
export const endEveryGroup = (): Promise<void> =>
  inTurn(() =>
    takeAll([
      endActive,
      stopGroupBackground,
      async () => {
        const unresumed = (await sessionStore.list()).filter(({ status }) => status === 'active');
        await takeAll(unresumed.map((row) => () => endUnresumed(row)));
      },
    ]),
  );

/** With its recording. */
export async function removeGroup(groupId: string): Promise<void> {
  if (getActiveGroup()?.invite.groupId === groupId) throw new Error('group_active');
  await sessionStore.remove(groupId);
  await deleteRecording(groupId);
}

export async function clearEndedGroups(): Promise<void> {
  for (const groupId of await sessionStore.clearEnded()) await deleteRecording(groupId);
}
