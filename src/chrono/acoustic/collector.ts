import { conf } from '#/core/conf';
import { averageSnippets, similarity } from './signatures';
import { rounded, trace } from './trace';

const { signature } = conf.chronograph;

/** Takes the first vector, then those that resemble the mean of the ones taken, until it has enough. */
export class SignatureCollector {
  private taken: number[][] = [];

  constructor(
    private readonly target: number = signature.shots,
    private readonly minSim: number = signature.similarity,
  ) {}

  feed(vector: number[]): { accepted: boolean; count: number; done: boolean } {
    const { taken, target, minSim } = this;
    const first = taken.length === 0;
    const sim = first ? 1 : similarity(vector, averageSnippets(taken));
    const accepted = taken.length < target && (first || sim >= minSim);
    if (accepted) taken.push(vector);
    trace({ k: 'cluster', sim: rounded(sim, 3), minSim, accepted, count: taken.length });
    return { accepted, count: taken.length, done: taken.length >= target };
  }

  snippets(): number[][] {
    return [...this.taken];
  }

  reset(): void {
    this.taken = [];
  }
}
