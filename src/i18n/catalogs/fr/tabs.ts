export default {
  base: 'BASE',
  map: 'CARTE',
  intel: 'INTEL',
  games: 'PARTIES',
  settings: 'RÉGLAGES',
};
