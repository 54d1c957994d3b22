export default {
  base: 'BASE',
  map: 'MAPA',
  intel: 'INTEL',
  games: 'JOGOS',
  settings: 'DEFINIÇÕES',
};
