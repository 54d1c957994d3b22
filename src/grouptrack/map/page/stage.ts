import * as L from 'leaflet';
import type { LatLon } from '#/core/geo';
import { clamp } from '#/core/math';
import type { LatLonPair } from '#/grouptrack/map/contract';

export const COLOR = {
  green: '#57f08a',
  own: '#8ef0b0',
  amber: '#d9a441',
  red: '#ff5a5a',
  stale: '#6b8a5e',
  heat: '#ff7a1a',
  black: '#03070a',
};

export const MAX_ZOOM = 22;
/** Pixels beside a ring in which a tap still counts. */
const TAP_REACH = 12;

export const map = L.map(document.body.appendChild(element('map')), {
  center: [-34.6, -58.38],
  zoom: 15,
  maxZoom: MAX_ZOOM,
  zoomControl: false,
  attributionControl: false,
  // A recording coloured by speed has some ten thousand lines, too many for elements of their own.
  renderer: L.canvas({ padding: 0.25, tolerance: TAP_REACH }),
});

export const newLayer = () => L.featureGroup().addTo(map);

export const pairOf = ({ lat, lon }: LatLon): LatLonPair => [lat, lon];

/** Whatever the page shows goes through here, as text and never as markup. The styles read `color` as `--color`. */
export function element(className: string, text = '', color?: string): HTMLElement {
  const made = document.createElement('div');
  made.className = className;
  made.textContent = text;
  if (color) made.style.setProperty('--color', color);
  return made;
}

/** Pins an element, which takes no touches, to a place. Its styles say where it stands from there. */
export function symbol(at: L.LatLngExpression, html: HTMLElement, options?: L.MarkerOptions): L.Marker {
  const icon = L.divIcon({ html, className: 'pin', iconSize: [0, 0] });
  return L.marker(at, { icon, interactive: false, keyboard: false, ...options });
}

export function pointer(className: string, degrees: number, color: string): HTMLElement {
  const made = element(className, '', color);
  made.style.setProperty('--turn', `${degrees}deg`);
  return made;
}

export function withTip(shape: L.CircleMarker, tip: string | null | undefined): L.CircleMarker {
  if (!tip) return shape;
  return shape.bindTooltip(() => element('tip', tip), { direction: 'top', offset: [0, -shape.getRadius()] });
}

const TIP_MARGIN = 4;

// A tip is centred over its ring, and near an edge part of it would be cut off.
map.on('tooltipopen', ({ tooltip }) => {
  const box = tooltip.getElement();
  if (!box) return;
  box.style.setProperty('--shift', '0px');
  const { left, width } = box.getBoundingClientRect();
  box.style.setProperty('--shift', `${clamp(left, TIP_MARGIN, map.getSize().x - width - TIP_MARGIN) - left}px`);
});

export function fitView(places: LatLonPair[], padding: number, maxZoom: number): void {
  // The page may have been laid out since it loaded.
  map.invalidateSize();
  map.fitBounds(places, { padding: [padding, padding], maxZoom, animate: false });
}

let centered = false;

/** Live data moves the view once. From then on it is the user's. */
export function fitOnce(places: LatLonPair[], padding: number, maxZoom: number): void {
  if (centered || places.length === 0) return;
  centered = true;
  fitView(places, padding, maxZoom);
}
