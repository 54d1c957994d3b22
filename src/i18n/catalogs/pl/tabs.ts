export default {
  base: 'BAZA',
  map: 'MAPA',
  intel: 'WYWIAD',
  games: 'GRY',
  settings: 'USTAWIENIA',
};
