export default {
  close: 'Zavřít',
  search: 'Hledat…',
  no_results: 'Žádné výsledky',
  invalid_phone: 'Neplatné telefonní číslo',
  invalid_date: 'Neplatné datum (RRRR-MM-DD)',
  invalid_email: 'Neplatná e-mailová adresa',
};
