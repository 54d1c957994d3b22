export default {
  link_established: '연결됨',
  link_none: '연결 없음',
  mission_order: '임무 명령',
  no_mission: '대기 중인 임무 명령이 없습니다.',
  signed_up: '신청됨',
  guest_body:
    '근처 필드의 게임에 참가하고 임무 명령을 받으려면 로그인하세요. 아래 기능은 모두 계정 없이 사용할 수 있습니다.',
  guest_cta: '로그인 / 계정 만들기',
  share_msg:
    'Halvorex — 에어소프트/밀심 전술 작전 앱. 탄도 계산, 크로노, 정밀 사격, 실시간 게임 GPS, AR 사격 시뮬레이터. 다운로드:',
};
