export default {
  link_established: 'YHTEYS MUODOSTETTU',
  link_none: 'EI YHTEYTTÄ',
  mission_order: 'TEHTÄVÄKÄSKY',
  no_mission: 'Ei odottavaa tehtäväkäskyä.',
  signed_up: 'ILMOITTAUTUNUT',
  guest_body:
    'Kirjaudu sisään liittyäksesi lähikenttien peleihin ja saadaksesi tehtäväkäskyjä. Kaikki alla oleva toimii ilman tiliä.',
  guest_cta: 'KIRJAUDU SISÄÄN / LUO TILI',
  share_msg:
    'Halvorex — taktinen sovellus airsoftiin/milsimiin. Ballistiikka, krono, ampumatarkkuus, pelien live-GPS ja AR-ammuntasimulaattori. Lataa se:',
};
