export default {
  close: 'Chiudi',
  search: 'Cerca…',
  no_results: 'Nessun risultato',
  invalid_phone: 'Numero di telefono non valido',
  invalid_date: 'Data non valida (YYYY-MM-DD)',
  invalid_email: 'Indirizzo email non valido',
};
