export default {
  title: 'BENACHRICHTIGUNGEN',
  empty: 'Keine Benachrichtigungen.',
  mark_all: 'Alle als gelesen markieren',
  avisos: 'MELDUNGEN',
  tag_news: 'NEUES',
  news_title: 'NEUES',
  news_empty: 'Zurzeit keine Meldungen.',
  news_open_link: 'Link öffnen',
  news_more: 'Lesen',
  news_gone: 'Diese Meldung ist nicht mehr verfügbar.',
};
