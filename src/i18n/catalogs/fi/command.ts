export default {
  title: 'KOMENTO',
  subtitle: 'KENTÄN HALLINTA',
  roster: '// PELAAJAT KENTÄLLÄ',
  feed: '// PELIN KULKU',
  no_events: 'Ei vielä tapahtumia.',
  warn: 'VAROITA',
  out: 'ELIMINOITU',
};
