export default {
  title: 'KOMMANDO',
  subtitle: 'FELDKONTROLLE',
  roster: '// SPIELER AUF DEM FELD',
  feed: '// EINSATZVERLAUF',
  no_events: 'Noch keine Ereignisse.',
  warn: 'VERWARNEN',
  out: 'RAUS',
};
