export default {
  link_established: 'ENLACE ESTABLECIDO',
  link_none: 'SIN ENLACE',
  mission_order: 'ORDEN DE MISIÓN',
  no_mission: 'Sin orden de misión pendiente.',
  signed_up: 'ANOTADO',
  guest_body:
    'Inicia sesión para unirte a partidas en campos cercanos y recibir órdenes de misión. Todo lo de abajo funciona sin cuenta.',
  guest_cta: 'INICIAR SESIÓN / CREAR CUENTA',
  share_msg:
    'Halvorex — la app de operaciones tácticas para airsoft/milsim. Balística, crono, puntería, GPS de partida en vivo y un simulador de disparo en RA. Descargala:',
};
