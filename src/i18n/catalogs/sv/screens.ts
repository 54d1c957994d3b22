export default {
  map_title: 'TAKTISK KARTA',
  map_sub: 'GPS + GEOSTAKET',
  intel_title: 'UNDERRÄTTELSER',
  intel_sub: 'RAPPORTER',
  soon_badge: 'KOMMER SNART',
};
