export default {
  link_established: 'VERBINDUNG HERGESTELLT',
  link_none: 'KEINE VERBINDUNG',
  mission_order: 'EINSATZBEFEHL',
  no_mission: 'Kein offener Einsatzbefehl.',
  signed_up: 'ANGEMELDET',
  guest_body:
    'Melde dich an, um an Einsätzen auf Feldern in deiner Nähe teilzunehmen und Einsatzbefehle zu erhalten. Alles Weitere unten funktioniert ohne Konto.',
  guest_cta: 'ANMELDEN / KONTO ERSTELLEN',
  share_msg:
    'Halvorex — die taktische Einsatz-App für Airsoft/Milsim. Ballistik, Chrono, Präzision, Live-Partie-GPS und ein AR-Schießsimulator. Hol sie dir:',
};
