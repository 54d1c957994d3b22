export default {
  map_title: 'CARTE TACTIQUE',
  map_sub: 'GPS + GÉOREPÉRAGE',
  intel_title: 'RENSEIGNEMENT',
  intel_sub: 'RAPPORTS',
  soon_badge: 'BIENTÔT DISPONIBLE',
};
