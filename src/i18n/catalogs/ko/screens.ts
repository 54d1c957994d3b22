export default {
  map_title: '전술 지도',
  map_sub: 'GPS + 지오펜스',
  intel_title: '정보',
  intel_sub: '보고서',
  soon_badge: '출시 예정',
};
