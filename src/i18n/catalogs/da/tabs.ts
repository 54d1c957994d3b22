export default {
  base: 'BASE',
  map: 'KORT',
  intel: 'INTEL',
  games: 'KAMPE',
  settings: 'INDSTILLINGER',
};
