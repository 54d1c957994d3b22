import { clamp } from '#/core/math';
import type { PageFunctions, PlaybackTime, PlaybackTrack } from '#/grouptrack/map/contract';
import { trackView } from './settings';

const TRAIL_INTERVAL_MS = 125;
const NEVER = Number.NEGATIVE_INFINITY;

/** What the clock asks of the map. */
export interface PlaybackView {
  /** Puts these tracks' heads in place of the overview. */
  engage(tracks: readonly PlaybackTrack[]): void;
  disengage(): void;
  draw(t: number, withTrails: boolean): void;
}

type PlaybackFunctions = Pick<PageFunctions, Extract<keyof PageFunctions, `playback${string}`>>;

/** The clock runs on the page's own frames, so that no position has to cross over from the app. */
export function createPlayback(view: PlaybackView, post: (time: PlaybackTime) => void): PlaybackFunctions {
  let tracks: readonly PlaybackTrack[] = [];
  let from = 0;
  let to = 0;
  let t = 0;
  let speed = 60;
  let playing = false;
  let engaged = false;
  let request = 0;
  /** When each was last done, on the frames' clock. */
  const last = { frame: NEVER, heads: NEVER, trails: NEVER, post: NEVER };

  const tell = (ended = false) => post({ type: 'pb', t, from, to, playing, ended });
  const forgetFrames = () => Object.assign(last, { frame: NEVER, heads: NEVER, trails: NEVER, post: NEVER });

  function engage(): void {
    if (!engaged) view.engage(tracks);
    engaged = true;
  }

  function halt(): void {
    playing = false;
    cancelAnimationFrame(request);
  }

  function step(now: number): void {
    if (last.frame !== NEVER) t = Math.min(to, t + ((now - last.frame) / 1000) * speed);
    last.frame = now;
    const ended = t >= to;
    const isDue = (job: keyof typeof last, intervalMs: number) => {
      if (!ended && now - last[job] < intervalMs) return false;
      last[job] = now;
      return true;
    };
    playing = !ended;
    // Rounded down, or two frames of a 60 Hz screen would now and then fall short of a thirtieth of a second.
    if (isDue('heads', Math.floor(1000 / Math.max(1, trackView.headFps)))) {
      view.draw(t, isDue('trails', TRAIL_INTERVAL_MS));
    }
    if (isDue('post', trackView.postMs)) tell(ended);
    if (playing) request = requestAnimationFrame(step);
  }

  function playbackStop(): void {
    halt();
    t = from;
    if (engaged) view.disengage();
    engaged = false;
    tell();
  }

  return {
    playbackStop,
    playbackLoad(list) {
      tracks = list.filter(({ pts }) => pts.length > 0);
      from = tracks.length > 0 ? Math.min(...tracks.map(({ pts }) => pts[0][2])) : 0;
      to = tracks.length > 0 ? Math.max(...tracks.map(({ pts }) => pts[pts.length - 1][2])) : 0;
      playbackStop();
    },
    playbackPlay() {
      if (tracks.length === 0 || playing) return;
      if (t >= to) t = from;
      engage();
      playing = true;
      forgetFrames();
      request = requestAnimationFrame(step);
      tell();
    },
    playbackPause() {
      if (!playing) return;
      halt();
      view.draw(t, true);
      tell();
    },
    playbackSeek(time) {
      if (tracks.length === 0) return;
      t = clamp(time, from, to);
      engage();
      forgetFrames();
      view.draw(t, true);
      tell();
    },
    playbackSpeed(wanted) {
      if (wanted > 0) speed = wanted;
    },
  };
}
