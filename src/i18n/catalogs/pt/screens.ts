export default {
  map_title: 'MAPA TÁTICO',
  map_sub: 'GPS + CERCA VIRTUAL',
  intel_title: 'INFORMAÇÕES',
  intel_sub: 'RELATÓRIOS',
  soon_badge: 'EM BREVE',
};
