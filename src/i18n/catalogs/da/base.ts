export default {
  link_established: 'FORBINDELSE OPRETTET',
  link_none: 'INGEN FORBINDELSE',
  mission_order: 'MISSIONSORDRE',
  no_mission: 'Ingen ventende missionsordre.',
  signed_up: 'TILMELDT',
  guest_body:
    'Log ind for at deltage i kampe på baner i nærheden og modtage missionsordrer. Alt herunder virker uden konto.',
  guest_cta: 'LOG IND / OPRET KONTO',
  share_msg:
    'Halvorex — den taktiske app til airsoft/milsim. Ballistik, krono, præcisionsskydning, live-GPS under kampen og en AR-skydesimulator. Hent den:',
};
