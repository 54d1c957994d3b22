export default {
  close: 'Закрыть',
  search: 'Поиск…',
  no_results: 'Ничего не найдено',
  invalid_phone: 'Неверный номер телефона',
  invalid_date: 'Неверная дата (ГГГГ-ММ-ДД)',
  invalid_email: 'Неверный адрес эл. почты',
};
