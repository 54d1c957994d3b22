export default {
  map_title: 'ТАКТИЧЕСКАЯ КАРТА',
  map_sub: 'GPS + ГЕОЗОНА',
  intel_title: 'РАЗВЕДКА',
  intel_sub: 'ДОНЕСЕНИЯ',
  soon_badge: 'СКОРО',
};
