import { useState } from 'react';
import { conf } from '#/core/conf';
import { clamp } from '#/core/math';
import { createStore } from '#/core/store';
import type { PlaybackTime, TacticalMapProps } from '#/grouptrack/map/contract';

/** The map's page runs the clock. This holds what the user asks of it, and what it last told. */
export function usePlayback() {
  const [playing, setPlaying] = useState(false);
  const [speed, setSpeed] = useState(conf.groupTrack.trackView.playbackDefaultSpeed);
  const [seek, setSeek] = useState<TacticalMapProps['seek']>(null);
  const [reset, setReset] = useState(0);
  // A store, so that five times a second only the clock and the playhead are drawn again.
  const [time] = useState(() => createStore<PlaybackTime | null>(null));

  function onPlaybackTime(told: PlaybackTime): void {
    // A page that has been loaded anew stands at the start, whatever it was doing.
    const startedOver = time.get()?.playing && !told.playing && told.t === told.from;
    time.set(told);
    if (told.ended || startedOver) setPlaying(false);
  }

  return {
    playing,
    speed,
    time,
    mapInputs: { playback: { playing, speed }, seek, reset, onPlaybackTime },
    setSpeed,
    toggle() {
      // A page that is still loading would miss the order, and the button would lie.
      if (time.get()) setPlaying(!playing);
    },
    rewind() {
      setPlaying(false);
      setReset(reset + 1);
    },
    scrub(fraction: number) {
      const now = time.get();
      if (!now || now.to <= now.from) return;
      const t = now.from + clamp(fraction, 0, 1) * (now.to - now.from);
      setPlaying(false);
      setSeek((last) => ({ t, n: (last?.n ?? 0) + 1 }));
      time.set({ ...now, t, playing: false, ended: false });
    },
    /** For when the map is given other tracks. */
    forget() {
      setPlaying(false);
      time.set(null);
    },
  };
}

export type Playback = ReturnType<typeof usePlayback>;

/** How far `t` lies from one time to the other, from 0 to 1. */
export const fractionAt = (t: number, from: number, to: number) =>
  to > from ? clamp((t - from) / (to - from), 0, 1) : 0;
