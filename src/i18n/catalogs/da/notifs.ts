export default {
  title: 'NOTIFIKATIONER',
  empty: 'Ingen notifikationer.',
  mark_all: 'Marker alle som læst',
  avisos: 'MEDDELELSER',
  tag_news: 'NYHED',
  news_title: 'NYHEDER',
  news_empty: 'Ingen nyheder lige nu.',
  news_open_link: 'Åbn link',
  news_more: 'Læs',
  news_gone: 'Denne nyhed er ikke længere tilgængelig.',
};
