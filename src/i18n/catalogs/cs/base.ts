export default {
  link_established: 'SPOJENÍ NAVÁZÁNO',
  link_none: 'BEZ SPOJENÍ',
  mission_order: 'ROZKAZ K AKCI',
  no_mission: 'Žádný čekající rozkaz.',
  signed_up: 'PŘIHLÁŠEN',
  guest_body:
    'Přihlaste se, abyste se mohli účastnit her na okolních hřištích a dostávat rozkazy k akci. Vše ostatní níže funguje i bez účtu.',
  guest_cta: 'PŘIHLÁSIT SE / VYTVOŘIT ÚČET',
  share_msg:
    'Halvorex — taktická aplikace pro airsoft/milsim. Balistika, chronograf, střelecká přesnost, živé GPS při hře a střelecký simulátor v AR. Stáhněte si ji:',
};
