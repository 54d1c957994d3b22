import { conf } from '#/core/conf';
import { between, haversineM, type LatLon, METRES_PER_DEGREE, RADIANS } from '#/core/geo';
import { groupByOperator, type OperatorTrack, type TrackPoint } from './operators';
import { indexAt, type TimedPlace } from './paths';
import type { TimeWindow } from './time';

/** Its place is the middle between the two where they came closest. */
export interface Encounter extends LatLon, TimeWindow {
  a: string;
  b: string;
  aliasA: string;
  aliasB: string;
  durationSec: number;
  minDistM: number;
}

interface EncounterOptions {
  radiusM?: number;
  minSec?: number;
}

interface Contact extends LatLon, TimeWindow {
  minDistM: number;
}

/** Keeps the estimate on a flat map from ruling out what lies just within the radius on the sphere. */
const FLAT_MARGIN = 1.05;

/**
 * The stretches in which two operators were within the radius of each other, judged at every time at which either has
 * a point. Thirty operators make a million such instants, so both lists are walked in step, and an estimate without
 * trigonometry rules out most.
 */
function contacts(pointsA: readonly TimedPlace[], pointsB: readonly TimedPlace[], radiusM: number): Contact[] {
  const fromT = Math.max(pointsA[0].t, pointsB[0].t);
  const toT = Math.min(pointsA[pointsA.length - 1].t, pointsB[pointsB.length - 1].t);
  const found: Contact[] = [];
  if (fromT >= toT) return found;

  const reachDeg = (radiusM * FLAT_MARGIN) / METRES_PER_DEGREE;
  const a = { lat: 0, lon: 0 };
  const b = { lat: 0, lon: 0 };
  let indexA = indexAt(pointsA, fromT);
  let indexB = indexAt(pointsB, fromT);
  let open: Contact | null = null;
  let t = fromT;
  for (;;) {
    const lastA = pointsA[indexA];
    const lastB = pointsB[indexB];
    const nextA = pointsA[indexA + 1] ?? lastA;
    const nextB = pointsB[indexB + 1] ?? lastB;
    const shareA = (t - lastA.t) / (nextA.t - lastA.t || 1);
    const shareB = (t - lastB.t) / (nextB.t - lastB.t || 1);
    a.lat = lastA.lat + (nextA.lat - lastA.lat) * shareA;
    b.lat = lastB.lat + (nextB.lat - lastB.lat) * shareB;
    a.lon = lastA.lon + (nextA.lon - lastA.lon) * shareA;
    b.lon = lastB.lon + (nextB.lon - lastB.lon) * shareB;
    const mayMeet =
      Math.abs(a.lat - b.lat) <= reachDeg && Math.abs(a.lon - b.lon) * Math.cos(a.lat * RADIANS) <= reachDeg;
    const metres = mayMeet ? haversineM(a, b) : Number.POSITIVE_INFINITY;

    if (metres > radiusM) {
      open = null;
    } else if (open) {
      open.toT = t;
      if (metres < open.minDistM) Object.assign(open, between(a, b, 0.5), { minDistM: metres });
    } else {
      open = { ...between(a, b, 0.5), fromT: t, toT: t, minDistM: metres };
      found.push(open);
    }

    if (t >= toT) return found;
    t = Math.min(nextA.t, nextB.t);
    if (nextA.t === t) indexA++;
    if (nextB.t === t) indexB++;
  }
}

/** Pair by pair in the order of the tracks, and in time order within a pair. */
export function encountersAmong(tracks: readonly OperatorTrack[], options: EncounterOptions = {}): Encounter[] {
  const { encounterRadiusM, encounterMinSec } = conf.groupTrack.trackView;
  const { radiusM = encounterRadiusM, minSec = encounterMinSec } = options;
  const ofPair = (a: OperatorTrack, b: OperatorTrack) =>
    contacts(a.points, b.points, radiusM)
      .filter(({ fromT, toT }) => toT - fromT >= minSec)
      .map((contact) => ({
        a: a.pubkey,
        b: b.pubkey,
        aliasA: a.alias,
        aliasB: b.alias,
        ...contact,
        durationSec: contact.toT - contact.fromT,
      }));
  return tracks.flatMap((a, index) => tracks.slice(index + 1).flatMap((b) => ofPair(a, b)));
}

export const detectEncounters = (points: readonly TrackPoint[], options?: EncounterOptions): Encounter[] =>
  encountersAmong(groupByOperator(points), options);
