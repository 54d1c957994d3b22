export default {
  title: 'ILMOITUKSET',
  empty: 'Ei ilmoituksia.',
  mark_all: 'Merkitse kaikki luetuiksi',
  avisos: 'TIEDOTTEET',
  tag_news: 'UUTINEN',
  news_title: 'UUTISET',
  news_empty: 'Ei uutisia juuri nyt.',
  news_open_link: 'Avaa linkki',
  news_more: 'Lue',
  news_gone: 'Tämä uutinen ei ole enää saatavilla.',
};
