export default {
  map_title: 'TAKTICKÁ MAPA',
  map_sub: 'GPS + GEOFENCE',
  intel_title: 'ZPRAVODAJSTVÍ',
  intel_sub: 'HLÁŠENÍ',
  soon_badge: 'PŘIPRAVUJEME',
};
