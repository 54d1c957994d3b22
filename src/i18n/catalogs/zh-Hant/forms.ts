export default {
  close: '關閉',
  search: '搜尋…',
  no_results: '找不到符合的項目',
  invalid_phone: '電話號碼無效',
  invalid_date: '日期無效（YYYY-MM-DD）',
  invalid_email: '電子郵件地址無效',
};
