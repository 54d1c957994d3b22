import { ringOf } from './signatures';
import type { Tape } from './tape';

/** What trips the detector may be the motor: the report follows within this time. */
const RUN_UP_MS = 100;
/** Of the loudest. A motor stays below; a report reaches it even where the slide is louder. */
const REPORT_SHARE = 0.35;
const BURST_MS = 3;

/** Run-up, report and slide of one shot all fall within this time. */
export const CYCLE_MS = 300;

/** Positions on the tape. */
export interface Report {
  edge: number;
  peak: number;
}

/** The moment when the BB leaves, for a sound that crossed the detector's threshold at `crossing`. */
export function findReport(tape: Tape, crossing: number): Report {
  const loudest = tape.env[tape.loudest(crossing, crossing + tape.samples(RUN_UP_MS))];
  // A tired battery takes longer, and a word or a step may come just before the shot. Only the plate rings.
  const later = tape.loudest(crossing, crossing + tape.samples(CYCLE_MS));
  const dwarfed = loudest < REPORT_SHARE * tape.env[later] && !ringOf(tape.rawSnippet(later), tape.rate);
  const reached = tape.firstAbove(REPORT_SHARE * (dwarfed ? tape.env[later] : loudest), crossing);

  const burst = tape.samples(BURST_MS);
  const peak = tape.env[tape.loudest(reached, reached + burst)];
  const before = tape.env[Math.max(0, reached - burst)];
  return { edge: tape.leadingEdge(reached, before, peak), peak };
}

/** Where the next sound as loud as this shot begins. */
export const nextReport = (tape: Tape, { edge, peak }: Report): number =>
  tape.firstAbove(2 * REPORT_SHARE * peak, edge + tape.samples(CYCLE_MS));
