export default {
  close: 'Schließen',
  search: 'Suchen…',
  no_results: 'Keine Treffer',
  invalid_phone: 'Ungültige Telefonnummer',
  invalid_date: 'Ungültiges Datum (JJJJ-MM-TT)',
  invalid_email: 'Ungültige E-Mail-Adresse',
};
