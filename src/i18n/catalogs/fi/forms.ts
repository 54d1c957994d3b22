export default {
  close: 'Sulje',
  search: 'Haku…',
  no_results: 'Ei tuloksia',
  invalid_phone: 'Virheellinen puhelinnumero',
  invalid_date: 'Virheellinen päivämäärä (VVVV-KK-PP)',
  invalid_email: 'Virheellinen sähköpostiosoite',
};
