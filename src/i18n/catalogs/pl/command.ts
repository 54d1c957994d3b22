export default {
  title: 'DOWÓDZTWO',
  subtitle: 'KONTROLA POLA',
  roster: '// GRACZE NA POLU',
  feed: '// PRZEBIEG GRY',
  no_events: 'Brak zdarzeń.',
  warn: 'OSTRZEŻ',
  out: 'OUT',
};
