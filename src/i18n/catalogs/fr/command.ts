export default {
  title: 'COMMANDEMENT',
  subtitle: 'CONTRÔLE DE TERRAIN',
  roster: '// JOUEURS SUR LE TERRAIN',
  feed: '// DÉROULÉ DE LA PARTIE',
  no_events: 'Aucun événement pour l’instant.',
  warn: 'AVERTIR',
  out: 'ÉLIMINÉ',
};
