export default {
  title: 'УВЕДОМЛЕНИЯ',
  empty: 'Уведомлений нет.',
  mark_all: 'Прочитать все',
  avisos: 'ОПОВЕЩЕНИЯ',
  tag_news: 'НОВОСТИ',
  news_title: 'НОВОСТИ',
  news_empty: 'Новостей пока нет.',
  news_open_link: 'Открыть ссылку',
  news_more: 'Читать',
  news_gone: 'Эта новость больше недоступна.',
};
