export default {
  close: 'Lukk',
  search: 'Søk…',
  no_results: 'Ingen treff',
  invalid_phone: 'Ugyldig telefonnummer',
  invalid_date: 'Ugyldig dato (ÅÅÅÅ-MM-DD)',
  invalid_email: 'Ugyldig e-postadresse',
};
