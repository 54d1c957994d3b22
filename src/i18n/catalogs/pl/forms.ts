export default {
  close: 'Zamknij',
  search: 'Szukaj…',
  no_results: 'Brak wyników',
  invalid_phone: 'Nieprawidłowy numer telefonu',
  invalid_date: 'Nieprawidłowa data (RRRR-MM-DD)',
  invalid_email: 'Nieprawidłowy adres e-mail',
};
