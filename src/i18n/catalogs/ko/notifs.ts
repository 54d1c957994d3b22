export default {
  title: '알림',
  empty: '알림이 없습니다.',
  mark_all: '모두 읽음 처리',
  avisos: '새 소식',
  tag_news: '공지',
  news_title: '공지',
  news_empty: '현재 공지가 없습니다.',
  news_open_link: '링크 열기',
  news_more: '읽기',
  news_gone: '더 이상 볼 수 없는 공지입니다.',
};
