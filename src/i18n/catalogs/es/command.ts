export default {
  title: 'COMANDO',
  subtitle: 'CONTROL DE CAMPO',
  roster: '// JUGADORES EN CAMPO',
  feed: '// FLUJO DE JUEGO',
  no_events: 'Sin eventos aún.',
  warn: 'AMONESTAR',
  out: 'BAJA',
};
