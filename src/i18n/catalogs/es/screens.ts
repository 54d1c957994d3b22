export default {
  map_title: 'MAPA TÁCTICO',
  map_sub: 'GPS + GEOCERCA',
  intel_title: 'INTELIGENCIA',
  intel_sub: 'INFORMES',
  soon_badge: 'PRÓXIMAMENTE',
};
