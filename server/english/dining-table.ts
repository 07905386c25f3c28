/** What the tables of restaurants and cafés say. */
export default {
  '厨房休息了，开门以后再点': 'The kitchen is closed. Order when the shop is open',
  '没有付款，已取消': 'Not paid for, so it was cancelled',
  '店里没有这张桌，请扫桌上的码': "This table isn't here. Scan the code on your table",
  新客见面礼: 'Welcome gift',
  '新客见面礼 {n} 金蛋': 'Welcome gift: {n} eggs',
  '到账就能用，在店里和平台都可以': 'Yours at once, to spend in the shop and in the app',
  '{n}折': '{n%} off',
}
