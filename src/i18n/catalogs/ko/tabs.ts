export default {
  base: '베이스',
  map: '지도',
  intel: '정보',
  games: '게임',
  settings: '설정',
};
