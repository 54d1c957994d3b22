export default {
  link_established: 'LIGAÇÃO ESTABELECIDA',
  link_none: 'SEM LIGAÇÃO',
  mission_order: 'ORDEM DE MISSÃO',
  no_mission: 'Sem ordem de missão pendente.',
  signed_up: 'INSCRITO',
  guest_body:
    'Inicie sessão para participar em jogos nos campos próximos e receber ordens de missão. Tudo o que está abaixo funciona sem conta.',
  guest_cta: 'ENTRAR / CRIAR CONTA',
  share_msg:
    'Halvorex — a app de operações táticas para airsoft/milsim. Balística, crono, pontaria, GPS de jogo em direto e um simulador de tiro em AR. Descarrega-a:',
};
