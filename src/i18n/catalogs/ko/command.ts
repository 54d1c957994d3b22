export default {
  title: '지휘',
  subtitle: '필드 통제',
  roster: '// 필드의 플레이어',
  feed: '// 게임 진행',
  no_events: '아직 이벤트가 없습니다.',
  warn: '경고',
  out: '아웃',
};
