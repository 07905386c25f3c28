/** Report cards, check-in and ordering at the table. */
export default {
  战报不存在: "This report card doesn't exist",
  '朋友请客，没有花钱': 'A friend treated you',
  '付了 ¥{cash}': 'Paid ¥{cash}',
  没有花钱: 'No money spent',
  '用了 {n} 枚金蛋': 'Used {n} {n:gold egg|gold eggs}',
  '余下的金蛋还能换 {n} 种好物': 'The eggs left buy {n} more {n:thing|things}',
  '再攒一些金蛋，就能换好物': 'A few more eggs and there is something to get',
  '附近：{shop}，{n} 米': 'Nearby: {shop}, {n} m',
  '附近：{shop}，{n} 公里': 'Nearby: {shop}, {n} km',
  '推荐换：{name}': 'Next up: {name}',

  '离门店还有 {n} 米，走近一些再签到': 'You are still {n} m away. Walk closer to check in',
  '离门店太远了，到了店里再签到': "You're far from the store. Check in once you're there",
  今天已经签到过了: "You've checked in today",
  '到店签到：{brand}': 'Check-in: {brand}',

  到柜台付款: 'Pay at the counter',
  等待制作: 'Waiting for the kitchen',
  制作中: 'Being made',
  已上菜: 'Served',
  到店付款: 'Paid in the store',
  这家店不能在桌边点餐: "You can't order at the table here",
  '先到柜台付清前面几单，再接着点': 'Please pay for your earlier orders at the counter first',
  '这道菜刚刚撤下了，请重新选': 'This dish has just left the menu. Please choose again',
  '已经付款，要取消请找店员': 'This is paid for. Ask the staff to cancel it',
  还没有选菜: 'Choose a dish first',
}
