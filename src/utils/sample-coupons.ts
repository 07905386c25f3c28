/** The coupons that the coupon centre shows while the server does not answer; the local server really gives them. */
export const SAMPLE_COUPON_CARDS = [
  { id: 1, amount: '10', least: 39, name: '咖啡满减券', description: '任一家慢渡咖啡可用', days: 30 },
  { id: 2, amount: '20', least: 88, name: '买书满减券', description: '旧书和地图也可以', days: 30 },
  { id: 3, amount: '50', least: 199, name: '粗陶满减券', description: '茶具和花瓶都能用', days: 15 },
]
