export default {
  base: 'BASE',
  map: 'MAPA',
  intel: 'INTEL',
  games: 'PARTIDAS',
  settings: 'AJUSTES',
};
