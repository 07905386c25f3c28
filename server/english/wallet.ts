/** Buying gold eggs, taking them out as money, and the bank cards for it. */
import { BANKS } from '@/subjects/eggs/banks'

export default {
  ...Object.fromEntries(Object.values(BANKS)),
  储蓄卡: 'Debit card',
  请选择银行: 'Please choose a bank',
  '银行卡号不正确，请再看看': "This card number isn't valid, please check it",
  身份证号码和实名认证的不一致: "This isn't the ID number you were verified with",
  这张卡已经绑定: "You've already added this card",
  银行卡不存在: "This card doesn't exist",

  '每次充值 {least} 到 {most} 元': 'You can add ¥{least} to ¥{most} at a time',
  金额最多两位小数: 'Use at most two decimals',

  '这个月最多提现 {count} 枚': 'You can withdraw up to {count} this month',
  '每 {count} 枚换 ¥1，{=arrival}': '¥1 for every {count} gold eggs. {arrival}',
  提现审核结束: 'Withdrawal review ended',
  提现没有通过: 'Withdrawal not approved',
  '{count} 枚金蛋已退回。{=reason}': '{count} gold eggs are back in your balance. {reason}',
  提现已打款: 'Withdrawal paid out',
  '{count} 枚金蛋换成 ¥{paid}，已打到微信零钱。': '¥{paid} for your {count} gold eggs is in your WeChat balance.',
  没有等待审核的提现: 'No such withdrawal is waiting',
  '微信零钱（审核后打款）': 'WeChat balance (paid after review)',
  收款信息不完整: 'Your payment details are incomplete',
  '微信实名和本人不一致，核对后可以再提': "The name verified in WeChat isn't yours. Check it, then try again",
}
