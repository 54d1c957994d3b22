export default {
  link_established: 'LIAISON ÉTABLIE',
  link_none: 'AUCUNE LIAISON',
  mission_order: 'ORDRE DE MISSION',
  no_mission: 'Aucun ordre de mission en attente.',
  signed_up: 'INSCRIT',
  guest_body:
    'Connectez-vous pour rejoindre des parties sur les terrains proches et recevoir des ordres de mission. Tout ce qui suit fonctionne sans compte.',
  guest_cta: 'CONNEXION / CRÉER UN COMPTE',
  share_msg:
    'Halvorex — l’appli d’opérations tactiques pour airsoft/milsim. Balistique, chrono, précision de tir, GPS de partie en direct et simulateur de tir en AR. Télécharge-la :',
};
