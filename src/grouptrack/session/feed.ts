import type { Event } from 'nostr-tools/pure';
import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import {
  amIKicked,
  buildControlEvent,
  buildLocationEvent,
  type ControlState,
  endFor,
  type GroupEnd,
  goOnAfter,
  hasPassed,
  KIND_CONTROL,
  KIND_LOCATION,
  type LocationReport,
  parseControlEvent,
  parseLocationEvent,
  type Role,
} from '#/grouptrack/protocol/events';
import type { SessionKey } from '#/grouptrack/protocol/keys';
import { coordsToLocationPayload, type LocationPayload } from '#/grouptrack/protocol/payload';
import { deriveRoster } from '#/grouptrack/protocol/roster';
import type { TrackPoint } from '#/grouptrack/tracks/operators';
import { nowSec } from '#/grouptrack/tracks/time';
import { backgroundLocation } from '#/platform/sensors/backgroundLocation';
import type { Position } from '#/platform/sensors/contract';
import { location } from '#/platform/sensors/location';
import { appState } from '#/platform/system/appState';
import type { Unsubscribe } from '#/platform/unsubscribe';
import { sayLast } from './lastWords';
import { isFromOwner, isFromPeer, peerPoint } from './peerEvents';
import { RelayPool } from './relayPool';
import { type FeedSnapshot, memberMarkers, selfMarker } from './snapshot';

export interface SessionParams {
  groupId: string;
  ownerPubkey: string;
  name: string;
  expiresAt: number;
  relays: string[];
  session: SessionKey;
  alias: string;
  isOwner: boolean;
}

export interface FeedConfig extends SessionParams {
  /** The owner announces that the group is recorded. */
  recording: boolean;
  /** Whom this owner removed before the session was resumed. */
  kicked?: readonly string[];
  /** Awaited before the longer list is published. */
  onKicked?(kicked: string[]): Promise<void>;
  /** Called with the phone's first position. */
  onFirstFix?(): void;
  /** Gets every position that the feed observes. */
  onSample?(point: TrackPoint): void;
  /** Called as the feed stops, for whatever reason, before the others are told. */
  onStop?(): void;
  /** Called when the feed stops by itself. */
  onEnd?(end: GroupEnd): void;
}

const { groupTrack } = conf;

/** Reports that follow each other within this time are told together: each telling redraws the whole map. */
const GATHER_MS = 500;

const isBackgroundTaskInCharge = () => backgroundLocation.isAvailable && !appState.isActive();

/** The larger the group, the more rarely each one speaks. */
export function pingIntervalSec(othersHeard: number): number {
  const steps = Math.floor(othersHeard / groupTrack.pingScalePerMembers);
  return Math.min(groupTrack.pingIntervalMaxSec, groupTrack.pingIntervalSec + steps * groupTrack.pingScaleStepSec);
}

/** Runs one group session while the app is open. A stopped feed is not started again. */
export class GroupTrackFeed {
  private readonly pool: RelayPool;
  private readonly role: Role;
  private readonly kicked: string[];
  private readonly reports = new Map<string, LocationReport>();
  private readonly listeners = new Set<(snapshot: FeedSnapshot) => void>();
  private status: FeedSnapshot['status'] = 'connecting';
  private connected = false;
  private started = false;
  private control: ControlState | null = null;
  /** How many of the removed a relay has heard of. Below 0 it has not heard of the group either. */
  private announced = -1;
  private lastFix: LocationPayload | null = null;
  private stopping: Promise<void> | undefined;
  private readonly releases: Unsubscribe[] = [];
  private pingTimer: ReturnType<typeof setTimeout> | undefined;
  private gatherTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly config: FeedConfig) {
    this.pool = new RelayPool(config.relays);
    this.role = config.isOwner ? 'owner' : 'member';
    this.kicked = [...(config.kicked ?? [])];
  }

  /** The first thing heard may be that the group is over, so each step looks whether the feed still runs. */
  async start(): Promise<void> {
    if (this.started || this.stopping) return;
    this.started = true;
    if (this.endIfExpired()) return;
    this.notify();
    this.listen();
    await this.watchPosition().catch((error) => logError('grouptrack.watch', error));
    if (!this.started) return;
    await Promise.all([this.publishActive(), this.publishLocation()]);
    if (!this.started) return;
    this.status = 'active';
    this.schedulePing();
    this.notify();
  }

  /** Resolves when the others have been told, also if an earlier call is telling them. */
  async stop(): Promise<void> {
    if (this.started) this.stopping = this.leave();
    await this.stopping;
  }

  async kick(pubkey: string): Promise<void> {
    if (!this.config.isOwner || this.kicked.includes(pubkey)) return;
    this.kicked.push(pubkey);
    this.reports.delete(pubkey);
    this.notify();
    await this.config.onKicked?.([...this.kicked]).catch((error) => logError('grouptrack.kick', error));
    if (this.started) await this.publishActive();
  }

  async closeGroup(): Promise<void> {
    if (!this.config.isOwner) return;
    const closing = this.controlEvent('closed');
    const telling = this.publish('grouptrack.publishControl', () => closing);
    // Until the others hear of it, they go on sharing.
    await Promise.all([sayLast(this.config.relays, closing, telling), this.stop()]);
  }

  /** The feed's own watch sleeps in the background. Without the task's fixes, the first ping afterwards would be old. */
  takeBackgroundFix(fix: LocationPayload): void {
    this.lastFix = fix;
  }

  /** The task's connections may hear the owner when the feed's own have died in the pocket. */
  takeBackgroundControl(event: Event): void {
    if (this.started && this.wants(event)) this.onControl(event);
  }

  /** The listener is called at once, too. */
  subscribe(listener: (snapshot: FeedSnapshot) => void): Unsubscribe {
    this.listeners.add(listener);
    listener(this.snapshot());
    return () => void this.listeners.delete(listener);
  }

  snapshot(): FeedSnapshot {
    const { config, control, lastFix, role } = this;
    const now = nowSec();
    // The owner's own list holds before any relay has echoed it.
    const kicked = [...this.kicked, ...(control?.kicked ?? [])];
    return {
      status: this.status,
      connected: this.connected,
      groupName: control?.name || config.name,
      groupRecording: control ? control.recording : config.isOwner && config.recording,
      self: lastFix && selfMarker({ id: config.session.pubkey, alias: config.alias, role }, lastFix, now),
      members: memberMarkers(deriveRoster(this.reports.values(), { kicked }, config.ownerPubkey, now)),
      expiresAt: config.expiresAt,
    };
  }

  private listen(): void {
    const filter = { kinds: [KIND_LOCATION, KIND_CONTROL], '#d': [this.config.groupId] };
    const receive = (event: Event) => (event.kind === KIND_CONTROL ? this.onControl(event) : this.onLocation(event));
    this.releases.push(
      this.pool.subscribe(filter, receive, {
        wants: (event) => this.wants(event),
        // In a pocket nobody reads the roster, and what is to be recorded the background task records.
        isResting: isBackgroundTaskInCharge,
      }),
      appState.onChange((active) => {
        if (!active) return;
        // What was on the screen before the phone slept would pass for fresh until the next ping.
        this.notify();
        void this.pool.catchUp();
      }),
    );
  }

  /** Of this group, from someone who may say it, and no older than what is held. */
  private wants(event: Event): boolean {
    if (event.kind === KIND_CONTROL) return isFromOwner(event, this.config, this.control);
    if (this.kicked.includes(event.pubkey) || amIKicked(this.control, event.pubkey)) return false;
    const { groupId, session } = this.config;
    const held = this.reports.get(event.pubkey);
    const isCurrent = !held || event.created_at >= held.createdAt;
    return isCurrent && isFromPeer(event, { groupId, pubkey: session.pubkey });
  }

  private onControl(event: Event): void {
    const control = parseControlEvent(event, this.config.ownerPubkey);
    if (!control) return;
    this.control = control;
    if (this.config.isOwner) goOnAfter(event, this.config.session.skHex);
    const end = endFor(this.config.session.pubkey, control, nowSec());
    // In the place of what this owner's start is about to announce, which would open the group again.
    if (end && this.config.isOwner) void this.publish('grouptrack.publishControl', () => event);
    if (end) this.endAs(end);
    else this.notify();
  }

  private endIfExpired(): boolean {
    const isOver = hasPassed(this.config.expiresAt, nowSec());
    if (isOver) this.endAs('expired');
    return isOver;
  }

  private endAs(end: GroupEnd): void {
    this.status = end;
    void this.stop();
    this.notify();
    this.config.onEnd?.(end);
  }

  private onLocation(event: Event): void {
    const report = parseLocationEvent(event, this.config.groupId);
    if (!report) return;
    this.reports.set(report.pubkey, report);
    const point = peerPoint(report);
    if (point) this.config.onSample?.(point);
    this.gatherTimer ??= setTimeout(() => this.notify(), GATHER_MS);
  }

  private async watchPosition(): Promise<void> {
    if (!(await location.requestPermission()) || !this.started) return;
    await backgroundLocation.requestPermission().catch(() => {});
    const unwatch = await location.watch({ intervalMs: groupTrack.fixIntervalMs, distanceM: 0 }, (position) =>
      this.onFix(position),
    );
    if (this.started) this.releases.push(unwatch);
    else unwatch();
  }

  /** The first fix goes out by itself, as the others see nobody without one. The next go out with the pings. */
  private onFix(position: Position): void {
    const { session, alias, onSample } = this.config;
    const isFirst = !this.lastFix;
    this.lastFix = coordsToLocationPayload(position, position.at);
    onSample?.({ pubkey: session.pubkey, alias, isSelf: true, ...this.lastFix });
    if (isFirst && this.started) {
      this.config.onFirstFix?.();
      void this.publishLocation();
    }
    this.notify();
  }

  private schedulePing(): void {
    const ping = () => {
      if (this.endIfExpired()) return;
      this.schedulePing();
      if (!isBackgroundTaskInCharge()) void this.publishLocation();
      // Until the others hear of a removal, they and the removed go on seeing each other.
      if (this.announced < this.kicked.length) void this.publishActive();
      // Without fixes and reports nothing else would let the others grow stale.
      this.notify();
    };
    this.pingTimer = setTimeout(ping, pingIntervalSec(this.reports.size) * 1000);
  }

  private locationEvent(bye = false): Event {
    const { session, groupId, expiresAt, alias } = this.config;
    return buildLocationEvent(session.sk, { groupId, expiresAt, alias, role: this.role, payload: this.lastFix, bye });
  }

  private controlEvent(status: ControlState['status']): Event {
    const { session, groupId, expiresAt, name, recording } = this.config;
    return buildControlEvent(session.sk, { groupId, expiresAt, name, recording, status, kicked: this.kicked });
  }

  private async publishLocation(): Promise<void> {
    await this.publish('grouptrack.publishLocation', () => this.locationEvent());
  }

  private async publishActive(): Promise<void> {
    if (!this.config.isOwner) return;
    const { length } = this.kicked;
    const accepted = await this.publish('grouptrack.publishControl', () => this.controlEvent('active'));
    if (accepted) this.announced = Math.max(length, this.announced);
  }

  /** Whether a relay accepted the event. */
  private async publish(logType: string, build: () => Event): Promise<boolean> {
    try {
      const accepted = await this.pool.publish(build());
      if (accepted !== this.connected) {
        this.connected = accepted;
        this.notify();
      }
      return accepted;
    } catch (error) {
      logError(logType, error);
      return false;
    }
  }

  private async leave(): Promise<void> {
    this.started = false;
    this.config.onStop?.();
    clearTimeout(this.pingTimer);
    for (const release of this.releases.splice(0)) release();
    const goodbye = this.locationEvent(true);
    // Until a relay has it, the last position stays there for everyone who holds the invite.
    await sayLast(
      this.config.relays,
      goodbye,
      this.pool.publish(goodbye).catch(() => false),
    );
    this.pool.close();
    if (this.status === 'connecting' || this.status === 'active') this.status = 'closed';
    this.notify();
  }

  private notify(): void {
    clearTimeout(this.gatherTimer);
    this.gatherTimer = undefined;
    if (this.listeners.size === 0) return;
    const snapshot = this.snapshot();
    for (const listener of [...this.listeners]) {
      try {
        listener(snapshot);
      } catch (error) {
        logError('grouptrack.emit', error);
      }
    }
  }
}
