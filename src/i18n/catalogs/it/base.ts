export default {
  link_established: 'COLLEGAMENTO ATTIVO',
  link_none: 'NESSUN COLLEGAMENTO',
  mission_order: 'ORDINE DI MISSIONE',
  no_mission: 'Nessun ordine di missione in sospeso.',
  signed_up: 'ISCRITTO',
  guest_body:
    'Accedi per iscriverti alle partite nei campi vicini e ricevere gli ordini di missione. Tutto il resto funziona senza account.',
  guest_cta: 'ACCEDI / CREA ACCOUNT',
  share_msg:
    'Halvorex — l’app di operazioni tattiche per airsoft/milsim. Balistica, crono, tiro di precisione, GPS di gioco in tempo reale e un simulatore di tiro in AR. Scaricala:',
};
