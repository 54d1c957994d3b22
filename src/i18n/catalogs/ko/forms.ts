export default {
  close: '닫기',
  search: '검색…',
  no_results: '검색 결과 없음',
  invalid_phone: '올바르지 않은 전화번호',
  invalid_date: '올바르지 않은 날짜 (YYYY-MM-DD)',
  invalid_email: '올바르지 않은 이메일 주소',
};
