import { untilNoon } from './lib/clock'
import type { Road } from './lib/world'

export default {
  async 'see a store by the code on its table, before being a member'({ stranger, pass }) {
    pass(untilNoon())
    const guest = await stranger()
    await guest.open('/pages/square/store-detail?scene=t12_5')
    await guest.see('已识别 桌号 5')
    await guest.tap('立即取号')
    await guest.see('城西店')
  },

  async 'order at the table, and pay at the counter'({ member, pass }) {
    pass(untilNoon())
    const guest = await member()
    await guest.open('/pages/trade/dine-in/scan-order?scene=t1_A3')
    await guest.see('A3 号桌')
    await guest.tap('.add')
    await guest.tap('下单')
    await guest.tap('看订单')
    await guest.see('到柜台付款')
  },

  async 'show somebody without a login what one has bought'({ member, stranger }) {
    const buyer = await member(1000)
    await buyer.open('/pages/exchange/detail?id=5')
    await buyer.tap('立即兑换')
    await buyer.tap('提交订单')
    await buyer.tap('看订单')
    await buyer.tap('消费战报')
    await buyer.tap('发给朋友')

    const friend = await stranger()
    await friend.follow(await buyer.copied())
    await friend.see('用了 260 枚金蛋')
  },
} satisfies Record<string, Road>
