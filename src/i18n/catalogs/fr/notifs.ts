export default {
  title: 'NOTIFICATIONS',
  empty: 'Aucune notification.',
  mark_all: 'Tout marquer comme lu',
  avisos: 'ALERTES',
  tag_news: 'ACTUALITÉS',
  news_title: 'ACTUALITÉS',
  news_empty: 'Aucune actualité pour le moment.',
  news_open_link: 'Ouvrir le lien',
  news_more: 'Lire',
  news_gone: "Cette actualité n'est plus disponible.",
};
