export default {
  base: 'BASE',
  map: 'KART',
  intel: 'INTEL',
  games: 'SPILL',
  settings: 'INNSTILLINGER',
};
