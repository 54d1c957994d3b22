export default {
  map_title: 'MAPA TAKTYCZNA',
  map_sub: 'GPS + GEOFENCE',
  intel_title: 'WYWIAD',
  intel_sub: 'RAPORTY',
  soon_badge: 'WKRÓTCE',
};
