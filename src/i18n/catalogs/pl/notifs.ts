export default {
  title: 'POWIADOMIENIA',
  empty: 'Brak powiadomień.',
  mark_all: 'Oznacz jako przeczytane',
  avisos: 'ALERTY',
  tag_news: 'AKTUALNOŚCI',
  news_title: 'AKTUALNOŚCI',
  news_empty: 'Brak aktualności.',
  news_open_link: 'Otwórz link',
  news_more: 'Czytaj',
  news_gone: 'Ta wiadomość nie jest już dostępna.',
};
