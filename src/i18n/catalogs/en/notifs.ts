export default {
  title: 'NOTIFICATIONS',
  empty: 'No notifications.',
  mark_all: 'Mark all read',
  avisos: 'ALERTS',
  tag_news: 'NEWS',
  news_title: 'NEWS',
  news_empty: 'No news for now.',
  news_open_link: 'Open link',
  news_more: 'Read',
  news_gone: 'This news is no longer available.',
};
