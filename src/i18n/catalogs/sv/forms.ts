export default {
  close: 'Stäng',
  search: 'Sök…',
  no_results: 'Inga träffar',
  invalid_phone: 'Ogiltigt telefonnummer',
  invalid_date: 'Ogiltigt datum (ÅÅÅÅ-MM-DD)',
  invalid_email: 'Ogiltig e-postadress',
};
