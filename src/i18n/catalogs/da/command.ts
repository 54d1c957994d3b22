export default {
  title: 'KOMMANDO',
  subtitle: 'BANEKONTROL',
  roster: '// SPILLERE PÅ BANEN',
  feed: '// KAMPFORLØB',
  no_events: 'Ingen hændelser endnu.',
  warn: 'ADVAR',
  out: 'UDE',
};
