export default {
  base: '拠点',
  map: 'マップ',
  intel: '情報',
  games: 'ゲーム',
  settings: '設定',
};
