import { idNumberFor } from './lib/login'
import type { Road } from './lib/world'

/** Each ID number belongs to one member. */
export default {
  async 'buy gold eggs and take them out as money'({ member, newNumber, pass }) {
    const phone = await member()
    await phone.open('/pages/user/wallet')
    await phone.tap('充值')
    await phone.fill('自己填，10 到 10,000 元', '19.99')
    await phone.tap('支付 ¥19.99')
    await phone.answer('支付成功')
    await phone.see('1,999', '.pk-ink-top')

    await phone.tap('提现', '.actions')
    await phone.fill('至少 1,000 枚', '1,000')
    await phone.tap('下一步')
    await phone.tap('去实名认证')
    await phone.tap('.pk-check')
    await phone.fill('和身份证上一致', '何知夏')
    await phone.fill('18 位', idNumberFor(newNumber()))
    await phone.tap('提交认证')
    await phone.see('正在审核')
    await phone.takeRewards()
    pass(2 * 60_000)
    await phone.open('/pages/account-security/pay-password?mode=confirm-withdraw')
    await phone.fill('请输入 6 位数字', '246810')
    await phone.fill('请再次输入', '246810')
    await phone.tap('确认保存')
    await phone.fill('请输入 6 位支付密码', '246810')
    await phone.tap('确认提现')
    // What is left, and what knowing who one is has brought.
    await phone.see('1,104', '.pk-ink-top')

    await phone.tap('提现记录', '.actions')
    await phone.see('审核中', '.pk-card')
    for (let step = 0; step < 2; step++) pass(61_000)
    await phone.open('/pages/user/withdraw-records')
    await phone.see(/已通过|已打款/, '.pk-card')
  },

  async 'bind a bank card and let it go again'({ member, newNumber, codeSentTo }) {
    const phone = await member()
    const number = newNumber()
    await phone.open('/pages/user/bank-cards')
    await phone.see('还没有银行卡')
    await phone.tap(/添加银行卡/)
    await phone.tap('请选择银行')
    await phone.tap('中国建设银行')
    await phone.fill('和身份证上一致', '何知夏')
    await phone.fill('18 位', idNumberFor(number))
    await phone.fill('16 到 19 位', '6217001234567890123')
    await phone.fill('在银行预留的', number)
    await phone.tap('获取验证码')
    await phone.see(/^\d+s$/)
    await phone.fill('6 位', codeSentTo(number))
    await phone.tap('.pk-check', '.agree')
    await phone.tap('添加这张卡')
    await phone.tap('管理')
    await phone.tap('6217 **** **** 0123')
    await phone.tap('解绑')
    await phone.tap('解绑')
    await phone.see('还没有银行卡')
  },
} satisfies Record<string, Road>
