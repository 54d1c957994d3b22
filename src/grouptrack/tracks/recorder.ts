import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import { haversineM } from '#/core/geo';
import { createStore, type Store } from '#/core/store';
import type { Unsubscribe } from '#/platform/unsubscribe';
import { groupByOperator, type OperatorTrack, operatorMetrics, type TrackPoint } from './operators';
import { appendBatch } from './trackStore';

export interface RecorderStats {
  recording: boolean;
  /** Of all participants. */
  points: number;
  selfDistanceM: number;
}

const { record } = conf.groupTrack;

function isWorthKeeping(point: TrackPoint, last: TrackPoint): boolean {
  const seconds = point.t - last.t;
  if (seconds >= record.recordIdleSec) return true;
  return seconds >= record.recordMinSpacingSec && haversineM(last, point) >= record.recordMinMoveM;
}

/** As the recording will tell it. Whoever left the group and joined it again has a track under each key. */
const ownDistanceM = (tracks: OperatorTrack[]): number =>
  tracks.reduce((sum, track) => sum + (track.isSelf ? operatorMetrics(track).distanceM : 0), 0);

/** Thins the positions that a session observes and writes them in batches. */
export class TrackRecorder {
  private readonly stats: Store<RecorderStats>;
  private readonly lastTaken = new Map<string, TrackPoint>();
  private buffer: TrackPoint[] = [];
  private timer: ReturnType<typeof setTimeout> | null = null;
  private writing: Promise<void> | null = null;

  constructor(
    private readonly groupId: string,
    on: boolean,
  ) {
    this.stats = createStore({ recording: on, points: 0, selfDistanceM: 0 });
  }

  current(): RecorderStats {
    return this.stats.get();
  }

  isEnabled(): boolean {
    return this.current().recording;
  }

  setEnabled(on: boolean): void {
    if (on === this.isEnabled()) return;
    if (!on) void this.flush();
    this.stats.patch({ recording: on });
  }

  sample(point: TrackPoint): void {
    const last = this.lastTaken.get(point.pubkey);
    if (!this.isEnabled() || (last && !isWorthKeeping(point, last))) return;
    this.lastTaken.set(point.pubkey, point);
    this.buffer.push(point);
    if (this.buffer.length >= record.flushEveryPoints) void this.flush();
    else this.timer ??= setTimeout(() => this.flush(), record.flushEverySec * 1000);

    const { points, selfDistanceM } = this.stats.get();
    const step = last ? ownDistanceM([{ ...point, points: [last, point] }]) : 0;
    this.stats.patch({ points: points + 1, selfDistanceM: selfDistanceM + step });
  }

  /** Goes on from what the store holds of the group, which the background task may have added to. */
  seedFromStored(points: readonly TrackPoint[]): void {
    if (points.length === 0) return;
    const tracks = groupByOperator(points);
    for (const track of tracks) this.lastTaken.set(track.pubkey, track.points[track.points.length - 1]);
    this.stats.patch({ points: points.length, selfDistanceM: ownDistanceM(tracks) });
  }

  /** Starts no write while another runs: the buffer then waits for the next flush. */
  async flush(): Promise<void> {
    this.cancelTimer();
    if (this.writing || this.buffer.length === 0) return;
    const batch = this.buffer;
    this.buffer = [];
    this.writing = appendBatch(this.groupId, batch)
      .catch((error) => {
        logError('grouptrack.recorder.flush', error);
        this.buffer = [...batch, ...this.buffer];
      })
      .finally(() => {
        this.writing = null;
      });
    await this.writing;
  }

  /** Writes every point taken so far. A later sample is taken as before. */
  async stop(): Promise<void> {
    while (this.writing) await this.writing;
    await this.flush();
    this.cancelTimer();
  }

  /** The listener is called at once, too. */
  subscribe(listener: (stats: RecorderStats) => void): Unsubscribe {
    const tell = () => {
      try {
        listener(this.stats.get());
      } catch (error) {
        logError('grouptrack.recorder.emit', error);
      }
    };
    tell();
    return this.stats.subscribe(tell);
  }

  private cancelTimer(): void {
    if (this.timer !== null) clearTimeout(this.timer);
    this.timer = null;
  }
}
