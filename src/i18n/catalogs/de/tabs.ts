export default {
  base: 'BASIS',
  map: 'KARTE',
  intel: 'INTEL',
  games: 'EINSÄTZE',
  settings: 'EINSTELLUNGEN',
};
