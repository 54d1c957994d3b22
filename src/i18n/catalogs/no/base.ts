export default {
  link_established: 'FORBINDELSE OPPRETTET',
  link_none: 'INGEN FORBINDELSE',
  mission_order: 'OPPDRAGSORDRE',
  no_mission: 'Ingen ventende oppdragsordre.',
  signed_up: 'PÅMELDT',
  guest_body:
    'Logg inn for å bli med på spill på baner i nærheten og motta oppdragsordrer. Alt nedenfor fungerer uten konto.',
  guest_cta: 'LOGG INN / OPPRETT KONTO',
  share_msg:
    'Halvorex — den taktiske appen for airsoft/milsim. Ballistikk, krono, skyteferdighet, live GPS under spill og en AR-skytesimulator. Last den ned:',
};
