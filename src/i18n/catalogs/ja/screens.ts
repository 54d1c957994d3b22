export default {
  map_title: '戦術マップ',
  map_sub: 'GPS＋ジオフェンス',
  intel_title: '情報',
  intel_sub: 'レポート',
  soon_badge: '近日公開',
};
