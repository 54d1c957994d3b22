export default {
  close: 'Fermer',
  search: 'Rechercher…',
  no_results: 'Aucun résultat',
  invalid_phone: 'Numéro de téléphone invalide',
  invalid_date: 'Date invalide (AAAA-MM-JJ)',
  invalid_email: 'Adresse e-mail invalide',
};
