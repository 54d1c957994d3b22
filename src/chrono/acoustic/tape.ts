import { conf } from '#/core/conf';
import { type Samples, samplesIn } from './signal';
import { extractSnippet, snippetAround } from './signatures';

const { stream, signature } = conf.chronograph;

export interface AcousticOnset {
  /** Since the stream began. `onOnset` gets a sound's peak, `onImpact` the leading edges of shot and impact. */
  tMs: number;
  /** Of the envelope. */
  peak: number;
  /** The envelope around the sound, its peak at 1. */
  snippet: number[];
  /** The samples of the same span. */
  raw: number[];
  rawRateHz: number;
}

/** The last seconds of sound. An index counts from the stream's first sample, a position from the oldest one kept. */
export class Tape {
  /** The index of position 0. */
  base = 0;
  length = 0;
  raw = new Float32Array(0);
  /** High-passed. */
  treble = new Float32Array(0);
  /** The loudness of the treble. */
  env = new Float32Array(0);

  private hpPrevX = 0;
  private hpPrevY = 0;
  private envVal = 0;
  private readonly hpA: number;
  private readonly atkA: number;
  private readonly relA: number;
  private readonly maxBuf: number;

  constructor(readonly rate: number) {
    const rc = 1 / (2 * Math.PI * stream.highPassHz);
    this.hpA = rc / (rc + 1 / rate);
    this.atkA = Math.exp(-1000 / (rate * stream.attackMs));
    this.relA = Math.exp(-1000 / (rate * stream.releaseMs));
    this.maxBuf = Math.ceil(stream.rollingSeconds * rate);
  }

  /** The index of the next sample. */
  get end(): number {
    return this.base + this.length;
  }

  samples(ms: number): number {
    return samplesIn(ms, this.rate);
  }

  msAt(position: number): number {
    return ((this.base + position) / this.rate) * 1000;
  }

  /** Whatever lies at or after the index `keepFrom` stays, however old. */
  append(samples: Samples, keepFrom: number): void {
    const count = samples.length;
    if (this.length + count > this.raw.length) this.makeRoom(count, keepFrom);
    const { raw, treble, env, hpA, atkA, relA } = this;
    let { hpPrevX, hpPrevY, envVal } = this;
    for (let n = 0, at = this.length; n < count; n++, at++) {
      const x = samples[n];
      hpPrevY = hpA * (hpPrevY + x - hpPrevX);
      hpPrevX = x;
      const level = hpPrevY < 0 ? -hpPrevY : hpPrevY;
      envVal = level + (level > envVal ? atkA : relA) * (envVal - level);
      raw[at] = x;
      treble[at] = hpPrevY;
      env[at] = envVal;
    }
    this.hpPrevX = hpPrevX;
    this.hpPrevY = hpPrevY;
    this.envVal = envVal;
    this.length += count;
  }

  /** Forgets everything and goes on at `index`. */
  restartAt(index: number): void {
    this.base = index;
    this.length = 0;
    for (const track of [this.raw, this.treble, this.env]) track.fill(0);
  }

  rawSnippet(position: number): number[] {
    return snippetAround(this.raw, position, this.rate);
  }

  /** The sound around `position`, with the time of `timedAt`. */
  onsetAt(position: number, timedAt: number, peak: number): AcousticOnset {
    const snippet = extractSnippet(this.env, position, this.rate);
    return { tMs: this.msAt(timedAt), peak, snippet, raw: this.rawSnippet(position), rawRateHz: this.rate };
  }

  /** The position of the highest envelope from `from` to `to`. */
  loudest(from: number, to: number): number {
    const { env } = this;
    let best = from;
    for (let j = from, last = Math.min(to, this.length - 1); j <= last; j++) if (env[j] > env[best]) best = j;
    return best;
  }

  /** Where the envelope first reaches `level`, from `from` on; the tape's length when it never does. */
  firstAbove(level: number, from: number): number {
    const { env, length } = this;
    let j = from;
    while (j < length && env[j] < level) j++;
    return Math.min(j, length);
  }

  /**
   * Walks back from `position` to where the envelope had come a fifth of the way from `baseLevel` to `peak`. The shot is
   * timed by it too, so that the envelope's lag drops out of the delay.
   */
  impactLeadingEdge(position: number, baseLevel: number, peak: number): number {
    const level = baseLevel + signature.impactEdgeFrac * Math.max(0, peak - baseLevel);
    const earliest = Math.max(1, position - this.samples(signature.impactEdgeMaxBacktrackMs));
    let j = position;
    while (j > earliest && this.env[j - 1] >= level) j--;
    return j;
  }

  /** Leaves a second to spare, so that the tracks are copied only that often. */
  private makeRoom(count: number, keepFrom: number): void {
    const dropped = Math.max(0, Math.min(this.length - this.maxBuf, keepFrom - this.base));
    const moved = (track: Float32Array) => {
      const next = new Float32Array(this.length - dropped + count + this.rate);
      next.set(track.subarray(dropped, this.length));
      return next;
    };
    this.raw = moved(this.raw);
    this.treble = moved(this.treble);
    this.env = moved(this.env);
    this.base += dropped;
    this.length -= dropped;
  }
}
