/** Codes that are used in a shop. */
export default {
  退货收回到店奖励: 'In-store reward taken back with a return',
  '券退回，收回到店奖励': 'In-store reward taken back with a coupon',
  '场地还在计时，结束后再用这张券': 'Your time there is still running. Use the coupon once it has ended',
  已经用掉了: 'All used',
  '已经用掉了，送你 {points} 枚金蛋': 'All used, and {points} gold eggs are yours',
  '现在这一单用不上这张券，付清这一单再用': "This coupon doesn't fit your open order. Use it once that is paid",
  这张券下单时已经用掉了: 'You already used this coupon for an order',
  '这张券在待付款的订单里，取消那一单就能用': 'This coupon is in an unpaid order. Cancel that order to use it here',
  这个码要在自助机上用: 'This code is for the vending machine',
  '这个码已经用过了：{time}，{place}': 'This code was already used: {time}, {place}',
  '没有找到这个码，请核对后再试': "This code wasn't found. Check it and try again",
}
