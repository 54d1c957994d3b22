export default {
  map_title: 'TAKTISK KORT',
  map_sub: 'GPS + GEOFENCE',
  intel_title: 'EFTERRETNING',
  intel_sub: 'RAPPORTER',
  soon_badge: 'KOMMER SNART',
};
