export default {
  close: 'Luk',
  search: 'Søg…',
  no_results: 'Ingen resultater',
  invalid_phone: 'Ugyldigt telefonnummer',
  invalid_date: 'Ugyldig dato (ÅÅÅÅ-MM-DD)',
  invalid_email: 'Ugyldig e-mailadresse',
};
