export default {
  title: 'NOTIFIKACE',
  empty: 'Žádné notifikace.',
  mark_all: 'Označit vše jako přečtené',
  avisos: 'UPOZORNĚNÍ',
  tag_news: 'NOVINKY',
  news_title: 'NOVINKY',
  news_empty: 'Zatím žádné novinky.',
  news_open_link: 'Otevřít odkaz',
  news_more: 'Číst',
  news_gone: 'Tato novinka už není k dispozici.',
};
