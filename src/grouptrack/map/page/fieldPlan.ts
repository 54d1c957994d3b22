import * as L from 'leaflet';
import type { FieldImage, LatLonPair } from '#/grouptrack/map/contract';
import { fourCorners, projectiveTransform } from './planGeometry';
import { element, map } from './stage';

const DEFAULT_OPACITY = 0.85;

const frame = map.createPane('plan').appendChild(element('plan leaflet-zoom-hide'));
let shown: { image: HTMLImageElement; corners: LatLonPair[] } | null = null;

function place(): void {
  if (!shown) return;
  const { image, corners } = shown;
  const { naturalWidth: width, naturalHeight: height } = image;
  image.hidden = !image.complete || width === 0;
  if (image.hidden) return;
  const pixels = corners.map((corner) => map.latLngToLayerPoint(corner));
  const origin = L.bounds(pixels).getTopLeft();
  L.DomUtil.setPosition(frame, origin);
  const transform = projectiveTransform(
    [L.point(0, 0), L.point(width, 0), L.point(width, height), L.point(0, height)],
    pixels.map((pixel) => pixel.subtract(origin)),
  );
  if (transform) image.style.transform = transform;
}

map.on('zoom viewreset', place);

export function setFieldPlan(plan: FieldImage | null): void {
  const corners = plan?.url ? fourCorners(plan.corners) : null;
  if (!plan || !corners) {
    shown?.image.remove();
    shown = null;
    return;
  }
  const image = shown?.image ?? frame.appendChild(Object.assign(new Image(), { onload: place, onerror: place }));
  if (image.getAttribute('src') !== plan.url) image.src = plan.url;
  image.style.opacity = String(plan.opacity ?? DEFAULT_OPACITY);
  shown = { image, corners };
  place();
}
