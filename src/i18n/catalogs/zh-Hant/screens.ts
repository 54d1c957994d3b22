export default {
  map_title: '戰術地圖',
  map_sub: 'GPS＋電子圍籬',
  intel_title: '情報',
  intel_sub: '報告',
  soon_badge: '即將推出',
};
