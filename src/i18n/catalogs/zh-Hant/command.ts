export default {
  title: '指揮中心',
  subtitle: '戰場管制',
  roster: '// 場上隊員',
  feed: '// 賽事動態',
  no_events: '尚無事件記錄。',
  warn: '警告',
  out: '出局',
};
