import type { Road } from './lib/world'

export default {
  async 'buy with eggs and money, and find it paid'({ member }) {
    const phone = await member(1000)
    await phone.open('/pages/tab-exchange/index')
    await phone.tap('麦口袋早餐券，可颂配拿铁')
    await phone.tap('立即兑换')
    await phone.tap('提交订单')
    await phone.see('确认付款')
    // Whoever hesitates finds the order in the list, pays there and comes back to it.
    await phone.open('/pages/tab-user/index')
    await phone.tap('全部')
    await phone.tap('去付款')
    await phone.tap('确认付款')
    await phone.tap('支付成功')
    await phone.see('兑换成功')
    await phone.back()
    await phone.see('待使用')
  },
} satisfies Record<string, Road>
