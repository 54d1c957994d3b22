export default {
  link_established: 'リンク確立',
  link_none: 'リンクなし',
  mission_order: '任務命令',
  no_mission: '現在、任務命令はありません。',
  signed_up: 'エントリー済み',
  guest_body:
    'サインインすると、近くのフィールドのゲームに参加し、任務命令を受け取れます。以下の機能はすべてアカウントなしで使えます。',
  guest_cta: 'サインイン／アカウント作成',
  share_msg:
    'Halvorex — airsoft/milsim向けの戦術オペレーションアプリ。弾道計算、クロノ、射撃精度、ゲーム中のライブGPS、AR射撃シミュレーター。入手はこちら：',
};
