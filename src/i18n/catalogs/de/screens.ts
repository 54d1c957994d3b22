export default {
  map_title: 'TAKTISCHE KARTE',
  map_sub: 'GPS + GEOFENCE',
  intel_title: 'AUFKLÄRUNG',
  intel_sub: 'BERICHTE',
  soon_badge: 'DEMNÄCHST',
};
