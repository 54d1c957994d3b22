export default {
  close: 'Cerrar',
  search: 'Buscar…',
  no_results: 'Sin coincidencias',
  invalid_phone: 'Número de teléfono inválido',
  invalid_date: 'Fecha inválida (AAAA-MM-DD)',
  invalid_email: 'Correo electrónico inválido',
};
