export default {
  base: 'BASE',
  map: 'MAP',
  intel: 'INTEL',
  games: 'GAMES',
  settings: 'SETTINGS',
};
