import * as L from 'leaflet';
import type { GameData, LatLonPair, LivePosition, LiveZone } from '#/grouptrack/map/contract';
import { setFieldPlan } from './fieldPlan';
import { COLOR, fitOnce, newLayer, withTip } from './stage';

const ZONE_COLORS = new Map([
  ['restricted', COLOR.red],
  ['objective', COLOR.amber],
]);

const zoneLayer = newLayer();
const playerLayer = newLayer();

const placeOf = ({ lat, lng }: LivePosition): LatLonPair => [lat, lng];

function area({ kind, points }: LiveZone): L.Layer {
  const color = ZONE_COLORS.get(kind) ?? COLOR.green;
  return L.polygon(points, { color, weight: 1.5, dashArray: '6 5', fillOpacity: 0.07, interactive: false });
}

function player(position: LivePosition, isOwn: boolean): L.Layer {
  const look = isOwn ? { radius: 7, color: COLOR.own, weight: 2 } : { radius: 6, color: COLOR.green, weight: 1 };
  return withTip(L.circleMarker(placeOf(position), { ...look, fillOpacity: 1 }), position.callsign || position.name);
}

export function setData({ zones, positions, self, field_image }: GameData): void {
  setFieldPlan(field_image);
  zoneLayer.clearLayers();
  for (const zone of zones) zoneLayer.addLayer(area(zone));
  playerLayer.clearLayers();
  for (const position of positions) playerLayer.addLayer(player(position, position.user_id === self));
  fitOnce(positions.map(placeOf), 40, 16);
}
