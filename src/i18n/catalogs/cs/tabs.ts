export default {
  base: 'ZÁKLADNA',
  map: 'MAPA',
  intel: 'INTEL',
  games: 'HRY',
  settings: 'NASTAVENÍ',
};
