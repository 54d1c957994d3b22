export default {
  base: 'TUKIKOHTA',
  map: 'KARTTA',
  intel: 'TIEDUSTELU',
  games: 'PELIT',
  settings: 'ASETUKSET',
};
