export default {
  link_established: 'ŁĄCZE AKTYWNE',
  link_none: 'BRAK ŁĄCZA',
  mission_order: 'ROZKAZ MISJI',
  no_mission: 'Brak oczekującego rozkazu misji.',
  signed_up: 'ZAPISANO',
  guest_body:
    'Zaloguj się, aby dołączać do gier na pobliskich polach i otrzymywać rozkazy misji. Wszystko poniżej działa bez konta.',
  guest_cta: 'ZALOGUJ / UTWÓRZ KONTO',
  share_msg:
    'Halvorex — aplikacja taktyczna do airsoftu/milsim. Balistyka, chrono, celność, GPS na żywo podczas gry i symulator strzelecki AR. Pobierz:',
};
