export default {
  close: 'Close',
  search: 'Search…',
  no_results: 'No matches',
  invalid_phone: 'Invalid phone number',
  invalid_date: 'Invalid date (YYYY-MM-DD)',
  invalid_email: 'Invalid email address',
};
