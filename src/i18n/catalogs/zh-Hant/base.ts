export default {
  link_established: '已建立連線',
  link_none: '未連線',
  mission_order: '任務指令',
  no_mission: '目前沒有待執行的任務指令。',
  signed_up: '已報名',
  guest_body: '登入即可參加附近場地的賽事並接收任務指令。以下功能不需帳號也能使用。',
  guest_cta: '登入／建立帳號',
  share_msg:
    'Halvorex — 生存遊戲／milsim 的戰術行動應用程式。彈道計算、測速、精準射擊、賽事即時 GPS 與 AR 射擊模擬器。立即下載：',
};
