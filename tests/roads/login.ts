import type { Road } from './lib/world'

export default {
  async 'join by SMS code'({ stranger, newNumber, codeSentTo }) {
    const phone = await stranger()
    const number = newNumber()
    await phone.open('/')
    await phone.tap('跳过')
    await phone.tap('登录')
    await phone.fill('手机号', number)
    await phone.tap('.consent .box')
    await phone.tap('获取验证码')
    await phone.see(/秒后重发/)
    await phone.fill('6 位验证码', codeSentTo(number))
    await phone.tap('登录')
    await phone.see('今天来签到')
  },
} satisfies Record<string, Road>
