import { conf } from '#/core/conf';
import { createStore } from '#/core/store';
import { microphone } from '#/platform/media/microphone';
import type { DemoShot } from './demoStream';
import type { ImpactSearch } from './detector';
import { type ChronoStreamHandle, lastCaptureSourceLabel, startStream } from './stream';
import type { AcousticOnset } from './tape';
import { chronoMark } from './trace';

const { rawRateHz, displaySeconds, displayBins } = conf.chronograph.stream;
const BIN_SAMPLES = Math.max(1, Math.round((rawRateHz * displaySeconds) / displayBins));

/** A muted microphone, or one that a call holds, reports no error: it gives zeros, or nothing at all. */
const SILENCE_MS = 3000;
/** Less than the smallest step of 16 bits. */
const SILENCE_LEVEL = 1e-5;

export interface LiveState {
  running: boolean;
  isDemo: boolean;
  micSource: string | null;
  /** "perm": refused. "init": it didn't open, it broke down, or it is dead silent just now. */
  micError: 'perm' | 'init' | null;
  /** The peaks of the last moments, oldest first. */
  liveEnv: number[];
}

function peaksOf(samples: Float32Array): number[] {
  const peaks: number[] = [];
  for (let from = 0; from < samples.length; from += BIN_SAMPLES) {
    let peak = 0;
    for (let i = from, to = Math.min(samples.length, from + BIN_SAMPLES); i < to; i++) {
      const level = samples[i] < 0 ? -samples[i] : samples[i];
      if (level > peak) peak = level;
    }
    peaks.push(peak);
  }
  return peaks;
}

/** One screen's hold on the microphone. */
export function createLiveStream() {
  const state = createStore<LiveState>({ running: false, isDemo: false, micSource: null, micError: null, liveEnv: [] });
  let handle: ChronoStreamHandle | null = null;
  let onOnset: (onset: AcousticOnset) => void = () => {};
  let search: ImpactSearch | null = null;
  let stops = 0;
  let broken = false;
  let silence: ReturnType<typeof setTimeout> | undefined;

  function expectSound(): void {
    clearTimeout(silence);
    silence = setTimeout(() => state.patch({ micError: 'init' }), SILENCE_MS);
  }

  function onChunk(samples: Float32Array): void {
    const { liveEnv, micSource, micError } = state.get();
    const peaks = peaksOf(samples);
    const alive = peaks.some((peak) => peak > SILENCE_LEVEL);
    if (alive) expectSound();
    state.patch({
      liveEnv: [...liveEnv, ...peaks].slice(-displayBins),
      micSource: micSource ?? lastCaptureSourceLabel(),
      micError: alive && !broken ? null : micError,
    });
  }

  function onError(error: unknown): void {
    broken = true;
    chronoMark({ micError: String(error) });
    state.patch({ micError: 'init' });
  }

  async function start(): Promise<void> {
    if (handle) return;
    state.patch({ micError: null });
    const stopsBefore = stops;
    const granted = await microphone.requestPermission().catch(() => false);
    // While the user was asked, another start may have come, or a stop, or the screen may have closed.
    if (handle || stops !== stopsBefore) return;
    if (!granted) return state.patch({ micError: 'perm' });

    broken = false;
    state.patch({ liveEnv: [], micSource: null });
    try {
      handle = startStream((onset) => onOnset(onset), onChunk, onError);
    } catch (error) {
      return onError(error);
    }
    handle.setImpactSearch(search);
    expectSound();
    state.patch({ running: true, isDemo: handle.isDemo });
  }

  function stop(): void {
    stops += 1;
    clearTimeout(silence);
    handle?.stop();
    handle = null;
    search = null;
    state.patch({ running: false });
  }

  const controls = {
    start,
    stop,
    setOnset(callback: typeof onOnset): void {
      onOnset = callback;
    },
    setImpactSearch(options: ImpactSearch | null): void {
      search = options;
      handle?.setImpactSearch(options);
    },
    demoFire: (shot: DemoShot): void => handle?.demoFire?.(shot),
  };
  return { state, controls };
}

export type LiveControls = ReturnType<typeof createLiveStream>['controls'];
