export default {
  base: 'BASE',
  map: 'MAPPA',
  intel: 'INTEL',
  games: 'PARTITE',
  settings: 'IMPOSTAZIONI',
};
