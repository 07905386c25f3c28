/** Gold eggs that members send each other. */
export default {
  '{level} 级起可以转赠金蛋': 'You can send gold eggs from level {level}',
  不能转赠给自己: "You can't send gold eggs to yourself",
  对方的账号已注销: 'This account is closed',
  金蛋只能整枚转赠: 'Only whole gold eggs can be sent',
  '每次至少转赠 {count} 枚': 'Send at least {count} gold eggs',
  '每次最多转赠 {count} 枚': 'You can send {count} gold eggs at most',
  '今天的 {count} 次转赠已用完，明天再来': "You've sent gold eggs {count} times today, come back tomorrow",
  '今天还能转赠 {count} 枚': 'You can send {count} more today',
  '转赠给用户 {id}，含手续费 {fee} 枚': 'Sent to member {id}, with a fee of {fee}',
  '用户 {id} 转赠的金蛋': 'From member {id}',
  '{name}送你 {count} 枚金蛋': '{name} sent you {count} gold {count:egg|eggs}',
  '已经放进你的金蛋里了。': 'They are in your account.',
  转赠成功: 'Sent',
}
