export default {
  link_established: 'LÄNK UPPRÄTTAD',
  link_none: 'INGEN LÄNK',
  mission_order: 'UPPDRAGSORDER',
  no_mission: 'Ingen väntande uppdragsorder.',
  signed_up: 'ANMÄLD',
  guest_body:
    'Logga in för att delta i matcher på banor nära dig och få uppdragsorder. Allt nedan fungerar utan konto.',
  guest_cta: 'LOGGA IN / SKAPA KONTO',
  share_msg:
    'Halvorex — den taktiska appen för airsoft/milsim. Ballistik, krono, precisionsskytte, live-GPS under match och en AR-skjutsimulator. Hämta den:',
};
