export default {
  title: 'VARSLER',
  empty: 'Ingen varsler.',
  mark_all: 'Merk alle som lest',
  avisos: 'VARSLER',
  tag_news: 'NYHET',
  news_title: 'NYHETER',
  news_empty: 'Ingen nyheter akkurat nå.',
  news_open_link: 'Åpne lenke',
  news_more: 'Les',
  news_gone: 'Denne nyheten er ikke lenger tilgjengelig.',
};
