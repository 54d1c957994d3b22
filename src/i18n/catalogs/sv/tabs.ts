export default {
  base: 'BAS',
  map: 'KARTA',
  intel: 'INTEL',
  games: 'MATCHER',
  settings: 'INSTÄLLNINGAR',
};
