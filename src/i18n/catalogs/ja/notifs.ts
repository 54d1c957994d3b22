export default {
  title: '通知',
  empty: '通知はありません。',
  mark_all: 'すべて既読にする',
  avisos: 'アラート',
  tag_news: 'お知らせ',
  news_title: 'お知らせ',
  news_empty: '現在お知らせはありません。',
  news_open_link: 'リンクを開く',
  news_more: '読む',
  news_gone: 'このお知らせは公開を終了しました。',
};
