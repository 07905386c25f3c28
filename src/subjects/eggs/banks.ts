/** The banks whose cards can be bound, by their codes: in Chinese and in English, and the colour of the card. */
export const BANKS: Record<string, [chinese: string, english: string, colour: string]> = {
  ICBC: ['中国工商银行', 'ICBC', '#9f2f33'],
  ABC: ['中国农业银行', 'Agricultural Bank of China', '#1f6b60'],
  BOC: ['中国银行', 'Bank of China', '#8d2f45'],
  CCB: ['中国建设银行', 'China Construction Bank', '#27548f'],
  COMM: ['交通银行', 'Bank of Communications', '#2f4478'],
  PSBC: ['中国邮政储蓄银行', 'Postal Savings Bank of China', '#2a6a45'],
  CMB: ['招商银行', 'China Merchants Bank', '#a23a35'],
  CITIC: ['中信银行', 'China CITIC Bank', '#8a3a2c'],
}
