export default {
  title: 'KOMMANDO',
  subtitle: 'BANEKONTROLL',
  roster: '// SPILLERE PÅ BANEN',
  feed: '// SPILLFORLØP',
  no_events: 'Ingen hendelser ennå.',
  warn: 'ADVAR',
  out: 'UTE',
};
