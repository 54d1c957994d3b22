export default {
  map_title: 'TAKTINEN KARTTA',
  map_sub: 'GPS + GEOAITA',
  intel_title: 'TIEDUSTELU',
  intel_sub: 'RAPORTIT',
  soon_badge: 'TULOSSA PIAN',
};
