export default {
  close: '閉じる',
  search: '検索…',
  no_results: '該当なし',
  invalid_phone: '電話番号が無効です',
  invalid_date: '日付が無効です（YYYY-MM-DD）',
  invalid_email: 'メールアドレスが無効です',
};
