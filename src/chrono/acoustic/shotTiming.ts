import { ringsLikeSteel } from './signatures';
import type { Tape } from './tape';

/** What trips the detector may be the motor: the report follows within this time. */
const RUN_UP_MS = 100;
/** A share of the loudest sound. A motor stays below it; a report reaches it even where the slide is louder. */
const REPORT_SHARE = 0.35;
const BURST_MS = 3;
/** A burst has grown by this much where it is met, and by this much at its peak. */
const BURST_GROWTH = { met: 1.3, peak: 2 };
/** A motor lifts the level by this much at least. */
const MOTOR_GROWTH = 1.5;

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
  const dwarfed = loudest < REPORT_SHARE * tape.env[later] && !ringsLikeSteel(tape.rawSnippet(later), tape.rate);
  const level = REPORT_SHARE * (dwarfed ? tape.env[later] : loudest);

  const first = tape.firstAbove(level, crossing);
  let reached = first;
  // A loud motor may swell to that level, but it doesn't burst.
  while (reached <= later && !burstAt(tape, reached).sudden) reached = tape.firstAbove(level, reached + 1);
  if (reached > later) reached = first;
  const { before, peak } = burstAt(tape, reached);
  return { edge: tape.impactLeadingEdge(reached, before, peak), peak };
}

function burstAt(tape: Tape, position: number) {
  const span = tape.samples(BURST_MS);
  const before = tape.env[Math.max(0, position - span)];
  const peak = tape.env[tape.loudest(position, position + span)];
  return {
    before,
    peak,
    sudden: peak >= BURST_GROWTH.peak * before && tape.env[position] >= BURST_GROWTH.met * before,
  };
}

/** Where a snippet of the run-up begins, if a motor can be heard before the report. */
export function runUpOf(tape: Tape, { edge }: Report): number | null {
  const earlier = (runUps: number) => Math.max(0, edge - tape.samples(runUps * RUN_UP_MS));
  return tape.env[earlier(0.25)] >= MOTOR_GROWTH * tape.env[earlier(1.5)] ? earlier(0.5) : null;
}

/** Where the next sound as loud as this shot begins. */
export const nextReport = (tape: Tape, { edge, peak }: Report): number =>
  tape.firstAbove(2 * REPORT_SHARE * peak, edge + tape.samples(CYCLE_MS));
