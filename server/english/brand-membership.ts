/** What the memberships of brands say. */
export default {
  '入会送 {n} 枚金蛋': '{n} gold eggs for joining',
  '每消费 1 元，成长值加 1': 'Each ¥1 spent adds 1 to your growth',
  '到店出示会员码，店员就认得你': 'Show your member code so the staff recognise you',
  '加入{brand}会员': 'Joined {brand}',
  已加入会员: 'You are a member now',
  '先加入会员，才有会员码': 'Join first to get a member code',
  会员储值: 'Top-up',
  储值送的金蛋: 'Eggs for a top-up',
  会员储值送出的金蛋: "Eggs for a member's top-up",
  会员付款送出的金蛋: "Eggs for a member's payment",
  会员没有完成储值: 'A member did not complete a top-up',
  这些金蛋只能用来兑换: 'These eggs can be spent, not withdrawn',
  这个储值套餐已经下架: 'This package is no longer offered',
  '订单已结束，请重新储值': 'This order has ended, please start again',
  '「{brand}储值」最近 {count} 次留给你，都放弃了。先让给别人，{time} 以后再来':
    'You left {count} top-ups at {brand} unpaid, so others come first. Come back after {time}',
  条形码内容不对: 'This bar code is not valid',
}
