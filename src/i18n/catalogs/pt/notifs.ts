export default {
  title: 'NOTIFICAÇÕES',
  empty: 'Sem notificações.',
  mark_all: 'Marcar tudo como lido',
  avisos: 'ALERTAS',
  tag_news: 'NOTÍCIAS',
  news_title: 'NOTÍCIAS',
  news_empty: 'Sem notícias por agora.',
  news_open_link: 'Abrir link',
  news_more: 'Ler',
  news_gone: 'Esta notícia já não está disponível.',
};
