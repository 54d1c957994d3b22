export default {
  title: '通知',
  empty: '沒有通知。',
  mark_all: '全部標為已讀',
  avisos: '提醒',
  tag_news: '公告',
  news_title: '公告',
  news_empty: '目前沒有公告。',
  news_open_link: '開啟連結',
  news_more: '閱讀',
  news_gone: '這則公告已下架。',
};
