export default {
  map_title: 'TAKTISK KART',
  map_sub: 'GPS + GEOGJERDE',
  intel_title: 'ETTERRETNING',
  intel_sub: 'RAPPORTER',
  soon_badge: 'KOMMER SNART',
};
