export default {
  title: 'COMANDO',
  subtitle: 'CONTROLO DO CAMPO',
  roster: '// JOGADORES EM CAMPO',
  feed: '// DECORRER DO JOGO',
  no_events: 'Ainda sem eventos.',
  warn: 'ADVERTIR',
  out: 'FORA',
};
