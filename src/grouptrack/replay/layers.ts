import { conf } from '#/core/conf';
import { haversineM } from '#/core/geo';
import { clamp } from '#/core/math';
import type { HeatSpot, MapEncounter, MapStop, MapTrack, PlaybackTrack } from '#/grouptrack/map/contract';
import type { Encounter } from '#/grouptrack/tracks/encounters';
import { operatorName, type TrackPoint } from '#/grouptrack/tracks/operators';
import type { OperatorEntry } from './analysis';
import { fmtClock, fmtTimeOfDay } from './timeTexts';

type Shown = readonly OperatorEntry[];

/** Red at rest, yellow at half the scale, blue at the whole. */
function legColor(from: TrackPoint, to: TrackPoint, scaleMps: number): string {
  const speed = to.t > from.t ? haversineM(from, to) / (to.t - from.t) : 0;
  const share = clamp(speed / scaleMps, 0, 1);
  const hue = share < 0.5 ? 120 * share : 60 + 300 * (share - 0.5);
  return `hsl(${Math.round(hue)}, 85%, 55%)`;
}

export function mapTracks(shown: Shown, caps: Pick<MapTrack, 'startLabel' | 'endLabel'>, bySpeed: boolean): MapTrack[] {
  const scaleMps = Math.max(1, ...shown.map(({ maxSpeedMps }) => maxSpeedMps));
  return shown.map(({ track, color, simp }) => ({
    id: track.pubkey,
    color,
    isSelf: track.isSelf,
    points: simp.map(({ lat, lon }) => [lat, lon]),
    ...caps,
    segColors: bySpeed ? simp.slice(1).map((to, leg) => legColor(simp[leg], to, scaleMps)) : undefined,
  }));
}

export const mapStops = (shown: Shown): MapStop[] =>
  shown.flatMap(({ track, color, stops }) =>
    stops.map(({ lat, lon, fromT, toT, durationSec }) => ({
      lat,
      lon,
      color,
      rank: clamp(Math.floor(durationSec / 60) - 1, 0, 8),
      label: fmtClock(durationSec),
      tip: `${operatorName(track)} · ${fmtClock(durationSec)} · ${fmtTimeOfDay(fromT)}–${fmtTimeOfDay(toT)}`,
    })),
  );

export const heatSpots = (shown: Shown): HeatSpot[] =>
  shown
    .flatMap(({ stops }) => stops)
    .map(({ lat, lon, durationSec }) => ({
      lat,
      lon,
      radiusM: 2 * conf.groupTrack.trackView.dwellRadiusM,
      intensity: clamp(0.06 + 0.03 * (durationSec / 60), 0.06, 0.28),
    }));

/** Those in which a shown operator takes part. */
export function encountersOf(shown: Shown, encounters: readonly Encounter[]): Encounter[] {
  const keys = new Set(shown.map(({ track }) => track.pubkey));
  return encounters.filter(({ a, b }) => keys.has(a) || keys.has(b));
}

export function mapEncounter({
  a,
  b,
  aliasA,
  aliasB,
  lat,
  lon,
  fromT,
  durationSec,
  minDistM,
}: Encounter): MapEncounter {
  const pair = `${operatorName({ alias: aliasA, pubkey: a })} ✕ ${operatorName({ alias: aliasB, pubkey: b })}`;
  return { lat, lon, tip: `${pair} · ${fmtClock(durationSec)} · ${Math.round(minDistM)} m · ${fmtTimeOfDay(fromT)}` };
}

export const playbackTracksOf = (shown: Shown): PlaybackTrack[] =>
  shown.map(({ track, color, raw }) => ({
    id: track.pubkey,
    color,
    isSelf: track.isSelf,
    alias: operatorName(track),
    pts: raw,
  }));
