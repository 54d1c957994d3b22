export default {
  map_title: 'TACTICAL MAP',
  map_sub: 'GPS + GEOFENCE',
  intel_title: 'INTELLIGENCE',
  intel_sub: 'REPORTS',
  soon_badge: 'COMING SOON',
};
