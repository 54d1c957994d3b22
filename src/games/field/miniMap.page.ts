/*
 * Draws a satellite map with one pin in a page that has little else. showField is put on
 * globalThis because the script that calls it stands outside this module and cannot see its names.
 */
import 'leaflet/dist/leaflet.css';
import './miniMap.css';
import L from 'leaflet';
import { TILE_SERVICES } from '#/grouptrack/map/tileServices';

const MAX_ZOOM = 19;

function showField(lat: number, lng: number, pinColor: string): void {
  document
    .querySelector('meta[name=viewport]')
    ?.setAttribute('content', 'width=device-width, initial-scale=1, user-scalable=no');
  const box = L.DomUtil.create('div', 'map', document.body);
  box.style.setProperty('--pin', pinColor);
  const map = L.map(box, { zoomControl: false, attributionControl: false, maxZoom: MAX_ZOOM }).setView([lat, lng], 15);
  const { url, maxNativeZoom } = TILE_SERVICES.satellite;
  // Past maxNativeZoom Leaflet enlarges the tiles it has instead of asking for finer ones.
  L.tileLayer(url, { maxNativeZoom, maxZoom: MAX_ZOOM }).addTo(map);
  // The anchor is the middle of the bottom edge, 8 across and 16 down, so the pin's foot marks the
  // spot.
  const icon = L.divIcon({ className: '', html: '<div class="pin"></div>', iconSize: [16, 16], iconAnchor: [8, 16] });
  L.marker([lat, lng], { icon, keyboard: false }).addTo(map);
}

// FieldMiniMap writes the call at the end of the page.
Object.assign(globalThis, { showField });
