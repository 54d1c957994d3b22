import { conf } from '#/core/conf';
import type { ChunkListener } from '#/platform/media/contract';
import { samplesIn } from './signal';

const { stream, signature } = conf.chronograph;
const rate = stream.rawRateHz;
const LEAD_MS = 50;
const HISS = 0.01;

export interface DemoShot {
  /** From the shot to the impact. */
  dtMs: number;
  /** 0 leaves the sound out. */
  shotPeak?: number;
  impactPeak?: number;
}

/** A fading tone, or fading noise where `ring` is 0. Times are in samples. */
interface Burst {
  at: number;
  peak: number;
  tau: number;
  ring: number;
}

/** Stands in for a missing microphone: hiss, and a shot whenever one is asked for. */
export function startDemoStream(onChunk: ChunkListener) {
  let clock = 0;
  let bursts: Burst[] = [];
  let state = 1234;

  function noise(): number {
    state = (Math.imul(state, 1103515245) + 12345) & 0x7fffffff;
    return (state / 0x7fffffff) * 2 - 1;
  }

  function sampleAt(index: number): number {
    let sample = HISS * noise();
    for (const { at, peak, tau, ring } of bursts) {
      if (index < at) continue;
      const wave = ring > 0 ? Math.sin((2 * Math.PI * ring * (index - at)) / rate) : noise();
      sample += peak * Math.exp(-(index - at) / tau) * wave;
    }
    return sample;
  }

  const timer = setInterval(() => {
    const start = clock;
    const chunk = new Float32Array(samplesIn(stream.demoStepMs, rate)).map((_, n) => sampleAt(start + n));
    clock += chunk.length;
    bursts = bursts.filter(({ at, tau }) => clock - at <= 6 * tau);
    onChunk(chunk, start);
  }, stream.demoStepMs);

  return {
    stop: () => clearInterval(timer),
    demoFire({ dtMs, shotPeak = 1, impactPeak = 0.35 }: DemoShot): void {
      const tau = samplesIn(signature.snippetPostMs / 4, rate);
      const at = clock + samplesIn(LEAD_MS, rate);
      const ring = stream.demoResonanceHz;
      if (shotPeak > 0) bursts.push({ at, peak: shotPeak, tau, ring: 0 });
      if (impactPeak > 0)
        bursts.push({ at: at + samplesIn(dtMs, rate), peak: impactPeak, tau: Math.round(0.7 * tau), ring });
    },
  };
}

export const randomDemoDelayMs = (): number => stream.demoDtMs + (Math.random() - 0.5) * 2 * stream.demoDtJitterMs;
