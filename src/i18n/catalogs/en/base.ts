export default {
  link_established: 'LINK ESTABLISHED',
  link_none: 'NO LINK',
  mission_order: 'MISSION ORDER',
  no_mission: 'No pending mission order.',
  signed_up: 'SIGNED UP',
  guest_body:
    'Sign in to join games at nearby fields and receive mission orders. Everything below works without an account.',
  guest_cta: 'SIGN IN / CREATE ACCOUNT',
  share_msg:
    'Halvorex — the tactical ops app for airsoft/milsim. Ballistics, chrono, marksmanship, live game GPS and an AR shooting simulator. Get it:',
};
