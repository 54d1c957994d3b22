export default {
  title: 'COMANDO',
  subtitle: 'CONTROLLO DEL CAMPO',
  roster: '// GIOCATORI SUL CAMPO',
  feed: '// ANDAMENTO DELLA PARTITA',
  no_events: 'Nessun evento ancora.',
  warn: 'AVVISO',
  out: 'FUORI',
};
