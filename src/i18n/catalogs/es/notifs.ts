export default {
  title: 'NOTIFICACIONES',
  empty: 'Sin notificaciones.',
  mark_all: 'Marcar todo leído',
  avisos: 'AVISOS',
  tag_news: 'NOTICIAS',
  news_title: 'NOTICIAS',
  news_empty: 'Sin noticias por ahora.',
  news_open_link: 'Abrir enlace',
  news_more: 'Leer',
  news_gone: 'Esta noticia ya no está disponible.',
};
