export default {
  title: '指令',
  subtitle: 'フィールド管制',
  roster: '// 参加オペレーター',
  feed: '// ゲームの進行',
  no_events: 'イベントはまだありません。',
  warn: '警告',
  out: 'OUT',
};
