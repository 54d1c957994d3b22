/*
 * Swaps the tile layer under the map and remembers the current one, so a repeated key loads
 * nothing anew.
 */
import * as L from 'leaflet';
import type { Basemap } from '#/grouptrack/map/contract';
import { TILE_SERVICES } from '#/grouptrack/map/tileServices';
import { MAX_ZOOM, map } from './stage';

let current: { key: Basemap; tiles: L.TileLayer } | null = null;

export function setBasemap(key: Basemap): void {
  if (key === current?.key) return;
  // A key without a service gets the `osm` tiles.
  const { url, maxNativeZoom } = TILE_SERVICES[key] ?? TILE_SERVICES.osm;
  const tiles = L.tileLayer(url, { maxNativeZoom, maxZoom: MAX_ZOOM, zIndex: 0 }).addTo(map);
  current?.tiles.remove();
  current = { key, tiles };
}
