export default {
  title: 'NOTIFICHE',
  empty: 'Nessuna notifica.',
  mark_all: 'Segna tutte come lette',
  avisos: 'AVVISI',
  tag_news: 'NOTIZIE',
  news_title: 'NOTIZIE',
  news_empty: 'Nessuna notizia per ora.',
  news_open_link: 'Apri il link',
  news_more: 'Leggi',
  news_gone: 'Questa notizia non è più disponibile.',
};
