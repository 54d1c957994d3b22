export default {
  base: '基地',
  map: '地圖',
  intel: '情報',
  games: '賽事',
  settings: '設定',
};
