/** The coupons that the coupon centre shows while the server does not answer; the local server really gives them. */
export const SAMPLE_COUPON_CARDS = [
  { id: 1, amount: '8', least: 25, name: '咖啡满减券', description: '咖啡豆和挂耳都能用', days: 30 },
  { id: 2, amount: '3', least: 9, name: '文创满减券', description: '挑一套明信片寄给朋友', days: 30 },
  { id: 3, amount: '10', least: 29, name: '粗陶满减券', description: '小杯和花瓶都能用', days: 15 },
]
