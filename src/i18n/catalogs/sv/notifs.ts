export default {
  title: 'NOTISER',
  empty: 'Inga notiser.',
  mark_all: 'Markera alla som lästa',
  avisos: 'AKTUELLT',
  tag_news: 'NYHET',
  news_title: 'NYHETER',
  news_empty: 'Inga nyheter just nu.',
  news_open_link: 'Öppna länk',
  news_more: 'Läs',
  news_gone: 'Den här nyheten är inte längre tillgänglig.',
};
