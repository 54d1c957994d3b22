export default {
  title: 'COMMAND',
  subtitle: 'FIELD CONTROL',
  roster: '// PLAYERS ON FIELD',
  feed: '// GAME FLOW',
  no_events: 'No events yet.',
  warn: 'WARN',
  out: 'OUT',
};
