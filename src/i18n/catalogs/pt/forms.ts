export default {
  close: 'Fechar',
  search: 'Pesquisar…',
  no_results: 'Sem resultados',
  invalid_phone: 'Número de telefone inválido',
  invalid_date: 'Data inválida (AAAA-MM-DD)',
  invalid_email: 'Endereço de email inválido',
};
