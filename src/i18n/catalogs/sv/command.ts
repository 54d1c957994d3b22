export default {
  title: 'KOMMANDO',
  subtitle: 'BANKONTROLL',
  roster: '// SPELARE PÅ BANAN',
  feed: '// MATCHFLÖDE',
  no_events: 'Inga händelser än.',
  warn: 'VARNING',
  out: 'UTE',
};
