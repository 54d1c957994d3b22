import * as L from 'leaflet';
import type { MapMember } from '#/grouptrack/map/contract';
import { layOutLabels } from './labelLayout';
import { tuning } from './settings';
import { COLOR, element, fitOnce, map, newLayer, pairOf, pointer, symbol } from './stage';

const FOCUS_ZOOM = 18;
/** A peer may claim any accuracy, and one circle too large to be placed stops the whole canvas from being painted. */
const WIDEST_CIRCLE_M = 100_000;

const symbolLayer = newLayer();
const labelLayer = newLayer();
let members: readonly MapMember[] = [];

function colorOf({ stale, isSelf, role }: MapMember): string {
  if (stale) return COLOR.stale;
  if (isSelf) return COLOR.own;
  return role === 'owner' ? COLOR.amber : COLOR.green;
}

function labelLook({ stale, isSelf, role }: MapMember): string {
  if (stale) return 'stale';
  if (role === 'owner') return 'owner';
  return isSelf ? 'own' : '';
}

function drawSymbol(member: MapMember): void {
  const { acc, hdg, isSelf } = member;
  const at = pairOf(member);
  const color = colorOf(member);
  if (acc && acc > 0 && acc <= WIDEST_CIRCLE_M) {
    symbolLayer.addLayer(
      L.circle(at, { radius: acc, color, weight: 1, opacity: 0.3, fill: false, interactive: false }),
    );
  }
  const box = element(isSelf ? 'member own' : 'member', '', color);
  box.append(typeof hdg === 'number' ? pointer('arrow', hdg, color) : element('dot'));
  symbolLayer.addLayer(symbol(at, box));
}

function drawLabels(labelled: MapMember[]): void {
  const labels = labelled.map((member) => {
    const { x, y } = map.latLngToContainerPoint(pairOf(member));
    return { member, x, y, text: `${member.role === 'owner' ? '★ ' : ''}${member.alias || '—'}` };
  });
  for (const { member, text, x, bottom, raised } of layOutLabels(labels)) {
    const foot = map.containerPointToLatLng([x, bottom]);
    labelLayer.addLayer(symbol(foot, element(`member-label ${labelLook(member)}`, text)));
    if (!raised) continue;
    const leader = { color: colorOf(member), weight: 1, opacity: 0.55, dashArray: '2 3', interactive: false };
    labelLayer.addLayer(L.polyline([pairOf(member), foot], leader));
  }
}

function render(): void {
  symbolLayer.clearLayers();
  labelLayer.clearLayers();
  const nearView = map.getBounds().pad(tuning.cullPad);
  const kept = members.filter((member) => nearView.contains(pairOf(member)));
  kept.forEach(drawSymbol);
  drawLabels(kept.length > tuning.labelMax ? kept.filter(({ isSelf }) => isSelf) : kept);
}

// A zoom ends with this event, too.
map.on('moveend', render);

export function setMembers(list: readonly MapMember[]): void {
  members = list;
  fitOnce(members.map(pairOf), 60, 17);
  render();
}

export function focusOn(lat: number, lon: number): void {
  map.setView([lat, lon], Math.max(map.getZoom(), FOCUS_ZOOM), { animate: true });
}
