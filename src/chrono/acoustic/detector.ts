import { conf } from '#/core/conf';
import { findImpact, type ImpactOptions } from './impact';
import { CYCLE_MS, findReport, type Report, runUpOf } from './shotTiming';
import type { Samples } from './signal';
import { similarity, spectrumVec } from './signatures';
import { type AcousticOnset, Tape } from './tape';
import { rounded, trace, traceOnset } from './trace';

const { stream, signature } = conf.chronograph;

export interface ImpactSearch extends ImpactOptions {
  /** The replica's shot. With it, only sounds that match are searched. */
  armSpectrum?: readonly number[] | null;
  armMatchSim?: number;
  /** Once for every shot, when its window has passed. */
  onImpact(shot: AcousticOnset, impact: AcousticOnset | null): void;
}

/** Waits for the rest of its snippet. `idx` is where it crossed the threshold. */
interface Pending {
  idx: number;
  peak: number;
  peakIdx: number;
}

/** Waits for the sample `dueIdx`. */
interface Awaiting {
  shotIdx: number;
  dueIdx: number;
  match: boolean;
}

/** Reports every sudden sound and, under an impact search, pairs each shot with its strike on the plate. */
export class StreamDetector {
  private readonly tape: Tape;
  private noiseFloor = 0;
  private warmed = 0;
  private armed = true;
  private lockUntil = -1;
  private lastShotIdx = Number.NEGATIVE_INFINITY;
  private impactOpts: ImpactSearch | null = null;
  private pending: Pending[] = [];
  private awaiting: Awaiting[] = [];

  constructor(
    private readonly rate: number,
    private readonly onOnset: (onset: AcousticOnset) => void,
  ) {
    this.tape = new Tape(rate);
  }

  /** Null also drops the shots that wait for their impact. */
  setImpactSearch(options: ImpactSearch | null): void {
    this.impactOpts = options;
    if (!options) this.awaiting = [];
  }

  push(samples: Samples, startSample: number): void {
    const { tape } = this;
    if (startSample !== tape.end) this.resumeAt(startSample);
    const oldest = Math.min(this.pending[0]?.idx ?? tape.end, this.awaiting[0]?.shotIdx ?? tape.end);
    tape.append(samples, oldest - tape.samples(CYCLE_MS));
    this.scan(startSample);

    const post = tape.samples(signature.snippetPostMs);
    while (this.pending.length > 0 && this.pending[0].idx + post < tape.end)
      this.complete(this.pending.splice(0, 1)[0]);
    while (this.impactOpts && this.awaiting.length > 0 && this.awaiting[0].dueIdx < tape.end) {
      this.search(this.awaiting.splice(0, 1)[0], this.impactOpts);
    }
  }

  /** No delay can be measured across a gap, but what follows it can. */
  private resumeAt(startSample: number): void {
    this.tape.restartAt(startSample);
    this.pending = [];
    this.awaiting = [];
    this.lockUntil = -1;
    this.lastShotIdx = Number.NEGATIVE_INFINITY;
  }

  private scan(from: number): void {
    const { tape, pending } = this;
    const { env, base, end } = tape;
    const { onsetMinCrest, onsetAbsFloor } = signature;
    const floorA = Math.exp(-1 / (this.rate * stream.noiseFloorTauS));
    const warmup = tape.samples(stream.warmupMs);
    const refr = Math.max(1, tape.samples(signature.onsetRefractoryMs));
    let { noiseFloor, warmed, armed, lockUntil } = this;

    for (let i = from; i < end; i++) {
      const e = env[i - base];
      noiseFloor = e + floorA * (noiseFloor - e);
      warmed++;
      const threshold = onsetMinCrest * noiseFloor;
      if (!armed) {
        const newest = pending[pending.length - 1];
        if (newest && e > newest.peak) {
          newest.peak = e;
          newest.peakIdx = i;
        }
        armed = i >= lockUntil && e < 0.5 * threshold;
      } else if (e >= threshold && e >= onsetAbsFloor && warmed > warmup) {
        pending.push({ idx: i, peak: e, peakIdx: i });
        armed = false;
        lockUntil = i + refr;
      }
    }
    this.noiseFloor = noiseFloor;
    this.warmed = warmed;
    this.armed = armed;
    this.lockUntil = lockUntil;
  }

  private complete({ idx, peak, peakIdx }: Pending): void {
    const { tape } = this;
    const onset = tape.onsetAt(idx - tape.base, peakIdx - tape.base, peak);
    this.onOnset(onset);

    const search = this.impactOpts;
    const match = !search || matches(onset, search);
    const mode = match ? 'shot' : 'ignored';
    trace({ k: 'shot', tMs: Math.round(onset.tMs), peak: rounded(peak, 3), mode: search && match ? 'armed' : mode });
    traceOnset(onset, mode);
    if (!search) return;
    const waitMs = Math.max(search.maxWinMs, CYCLE_MS + signature.snippetPostMs);
    this.awaiting.push({ shotIdx: idx, dueIdx: idx + tape.samples(waitMs), match });
  }

  private search(waiting: Awaiting, options: ImpactSearch): void {
    const { tape } = this;
    const crossing = waiting.shotIdx - tape.base;
    const report = findReport(tape, crossing);
    const reportIdx = tape.base + report.edge;
    // The slide's clack, an echo, or the report of a shot whose motor was heard already.
    if (reportIdx - this.lastShotIdx < tape.samples(CYCLE_MS)) return;

    const closesIdx = reportIdx + tape.samples(options.maxWinMs);
    if (closesIdx >= tape.end) {
      this.awaiting.unshift({ ...waiting, dueIdx: closesIdx });
      return;
    }
    const shot = tape.onsetAt(report.edge, report.edge, report.peak);
    if (!waiting.match && !this.matchesElsewhere(report, crossing, options)) return;
    this.lastShotIdx = reportIdx;
    options.onImpact(shot, findImpact(tape, report, options));
  }

  /** Whether the motor or the report trips the detector depends on the day's noise, so either may have been learned. */
  private matchesElsewhere(report: Report, crossing: number, options: ImpactSearch): boolean {
    const { tape } = this;
    const isUntried = (position: number) => Math.abs(position - crossing) > tape.samples(signature.snippetPreMs);
    return [report.edge, runUpOf(tape, report)].some(
      (position) => position !== null && isUntried(position) && matches(tape.onsetAt(position, position, 0), options),
    );
  }
}

function matches({ tMs, raw, rawRateHz }: AcousticOnset, { armSpectrum, armMatchSim }: ImpactSearch): boolean {
  if (!armSpectrum?.length) return true;
  const sim = similarity(spectrumVec(raw, rawRateHz), armSpectrum);
  const match = sim >= (armMatchSim ?? signature.marcadoraMatchSim);
  trace({ k: 'arm', tMs: Math.round(tMs), sim: rounded(sim, 3), match });
  return match;
}
