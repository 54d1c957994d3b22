import * as L from 'leaflet';
import type { GameData, LatLonPair, LivePosition, LiveZone } from '#/grouptrack/map/contract';
import { setFieldPlan } from './fieldPlan';
import { COLOR, fitOnce, map, newLayer, withTip } from './stage';

const ZONE_COLORS = new Map([
  ['restricted', COLOR.red],
  ['objective', COLOR.amber],
]);

const zoneLayer = newLayer();

const placeOf = ({ lat, lng }: LivePosition): LatLonPair => [lat, lng];

function area({ kind, points }: LiveZone): L.Layer {
  const color = ZONE_COLORS.get(kind) ?? COLOR.green;
  return L.polygon(points, { color, weight: 1.5, dashArray: '6 5', fillOpacity: 0.07, interactive: false });
}

/** By who it is and how it looks. A player who only moves keeps the ring, and with it the name that a tap opened. */
const rings = new Map<string, L.CircleMarker>();

function drawPlayers({ positions, self }: GameData): void {
  const gone = new Set(rings.keys());
  for (const position of positions) {
    const isOwn = position.user_id === self;
    const name = position.callsign || position.name;
    const key = JSON.stringify([position.user_id, isOwn, name]);
    gone.delete(key);
    const look = isOwn ? { radius: 7, color: COLOR.own, weight: 2 } : { radius: 6, color: COLOR.green, weight: 1 };
    const ring = rings.get(key) ?? withTip(L.circleMarker(placeOf(position), { ...look, fillOpacity: 1 }), name);
    rings.set(key, ring.setLatLng(placeOf(position)).addTo(map));
  }
  for (const key of gone) {
    rings.get(key)?.remove();
    rings.delete(key);
  }
}

export function setData(game: GameData): void {
  setFieldPlan(game.field_image);
  zoneLayer.clearLayers();
  for (const zone of game.zones) zoneLayer.addLayer(area(zone));
  zoneLayer.bringToBack();
  drawPlayers(game);
  fitOnce(game.positions.map(placeOf), 40, 16);
}
