export default {
  map_title: 'MAPPA TATTICA',
  map_sub: 'GPS + GEOFENCE',
  intel_title: 'INTELLIGENCE',
  intel_sub: 'RAPPORTI',
  soon_badge: 'IN ARRIVO',
};
