export default {
  base: 'БАЗА',
  map: 'КАРТА',
  intel: 'РАЗВЕДКА',
  games: 'ИГРЫ',
  settings: 'НАСТРОЙКИ',
};
