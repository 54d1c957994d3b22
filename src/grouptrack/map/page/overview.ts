import * as L from 'leaflet';
import { clamp } from '#/core/math';
import type { HeatSpot, LatLonPair, MapEncounter, MapStop, MapTrack } from '#/grouptrack/map/contract';
import { chevronsAlong } from './chevrons';
import { COLOR, element, fitView, map, newLayer, pairOf, pointer, symbol, withTip } from './stage';

const PATH_OPACITY = 0.9;
const FADED = 0.22;
const UNDER_LABELS = { zIndexOffset: -1000 };

const heatLayer = newLayer();
const pathLayer = newLayer();
const chevronLayer = newLayer();
const capLayer = newLayer();
const stopLayer = newLayer();
const encounterLayer = newLayer();
const DETAILS = [heatLayer, stopLayer, encounterLayer, chevronLayer, capLayer];

let steppedBack = false;

/** For the playback: the paths fade, and all else leaves the map. */
export function stepBack(back: boolean): void {
  steppedBack = back;
  pathLayer.setStyle({ opacity: back ? FADED : PATH_OPACITY });
  for (const layer of DETAILS) {
    if (back) layer.remove();
    else layer.addTo(map);
  }
  if (!back) pathLayer.bringToFront();
}

function drawPath({ points, color, isSelf, segColors }: MapTrack): void {
  const fade = steppedBack ? FADED : 1;
  if (segColors?.length) {
    const look = { weight: isSelf ? 5 : 4, opacity: 0.95 * fade, interactive: false };
    for (let leg = 0; leg < points.length - 1; leg++) {
      pathLayer.addLayer(L.polyline(points.slice(leg, leg + 2), { ...look, color: segColors[leg] ?? color }));
    }
    return;
  }
  const look = { weight: isSelf ? 4 : 3, opacity: PATH_OPACITY * fade, interactive: false };
  pathLayer.addLayer(L.polyline(points, { ...look, color }));
  for (const chevron of chevronsAlong(points.map(([lat, lon]) => ({ lat, lon })))) {
    chevronLayer.addLayer(symbol(pairOf(chevron), pointer('chevron', chevron.bearing, color), UNDER_LABELS));
  }
}

function drawEnds({ points, color, startLabel = 'START', endLabel = 'END' }: MapTrack, withCaps: boolean): void {
  const ends = [
    { at: points[0], fillColor: COLOR.black, cap: startLabel },
    { at: points[points.length - 1], fillColor: color, cap: endLabel },
  ];
  for (const { at, fillColor, cap } of ends) {
    pathLayer.addLayer(
      L.circleMarker(at, { radius: 5, weight: 2, color, fillColor, fillOpacity: 1, interactive: false }),
    );
    if (withCaps) capLayer.addLayer(symbol(at, element('cap', cap, color)));
  }
}

export function setTracks(tracks: readonly MapTrack[]): void {
  for (const layer of [pathLayer, chevronLayer, capLayer]) layer.clearLayers();
  const drawn = tracks.filter(({ points }) => points.length > 0);
  const places = drawn.flatMap(({ points }) => points);
  if (places.length > 0 && !steppedBack) fitView(places, 50, 18);
  for (const track of drawn) {
    drawPath(track);
    drawEnds(track, tracks.length === 1);
  }
}

const RING = { weight: 2, fillColor: COLOR.black };

interface StopLabel {
  at: LatLonPair;
  html: HTMLElement;
  /** Pixels to the right of the stop. */
  left: number;
}

/** Those of the longest stops first. */
let stopLabels: StopLabel[] = [];

/** Of labels that would cover each other only the first shows, until a closer zoom makes room. */
function thinStopLabels(): void {
  const shown: L.Bounds[] = [];
  for (const { at, html, left } of stopLabels) {
    const corner = map.latLngToLayerPoint(at).add([left, 0]);
    const box = L.bounds(corner, corner.add([html.offsetWidth, html.offsetHeight]));
    const isCovered = shown.some((other) => other.overlaps(box));
    html.style.visibility = isCovered ? 'hidden' : '';
    if (!isCovered) shown.push(box);
  }
}

map.on('zoomend', thinStopLabels);
// Off the map a label has no size.
stopLayer.on('add', thinStopLabels);

export function setStops(stops: readonly MapStop[]): void {
  stopLayer.clearLayers();
  stopLabels = [];
  for (const stop of [...stops].sort((a, b) => (b.rank ?? 0) - (a.rank ?? 0))) {
    const at = pairOf(stop);
    const radius = clamp(6 + (stop.rank ?? 0), 6, 14);
    const ring = L.circleMarker(at, { ...RING, radius, color: stop.color, fillOpacity: 0.85 });
    const label = { at, html: element('stop-label', stop.label), left: radius + 3 };
    label.html.style.left = `${label.left}px`;
    stopLabels.push(label);
    stopLayer.addLayer(withTip(ring, stop.tip ?? stop.label)).addLayer(symbol(at, label.html));
  }
  thinStopLabels();
}

export function setEncounters(encounters: readonly MapEncounter[]): void {
  encounterLayer.clearLayers();
  for (const encounter of encounters) {
    const at = pairOf(encounter);
    const ring = L.circleMarker(at, { ...RING, radius: 7, color: COLOR.red, fillOpacity: 0.9 });
    encounterLayer.addLayer(withTip(ring, encounter.tip)).addLayer(symbol(at, element('encounter', '✕', COLOR.red)));
  }
}

export function setHeat(spots: readonly HeatSpot[]): void {
  heatLayer.clearLayers();
  for (const spot of spots) {
    const wash = { radius: spot.radiusM, fillColor: COLOR.heat, fillOpacity: spot.intensity };
    heatLayer.addLayer(L.circle(pairOf(spot), { ...wash, stroke: false, interactive: false }));
  }
}
