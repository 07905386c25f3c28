/** What the memberships of brands say. */
export default {
  '入会送 {n} 枚金蛋': '{n} gold eggs for joining',
  '每消费 1 元，成长值加 1': 'Each ¥1 spent adds 1 to your growth',
  '到店出示会员码，店员就认得你': 'Show your pass, and the staff know you',
  '加入{brand}会员': 'Joined {brand}',
  '先加入会员，才有会员码': 'Join first to get a pass',
  条形码内容不对: 'This bar code is not valid',
}
