import { addAddress } from './lib/address'
import type { Road } from './lib/world'

export default {
  async 'buy with eggs and money, and find it paid'({ member }) {
    const phone = await member(1000)
    await phone.open('/pages/tab-exchange/index')
    await phone.tap('手作粗陶茶壶，一壶配两只小杯')
    await phone.tap('立即兑换')
    await phone.tap('提交订单')
    await addAddress(phone)
    await phone.see('北京市东城区和平里 1 号')
    await phone.tap('提交订单')
    await phone.see('付款 ¥9.90')
    // Whoever hesitates finds the order in the list, pays there and comes back to it.
    await phone.open('/pages/tab-user/index')
    await phone.tap('全部')
    await phone.tap('去付款')
    await phone.tap('付款 ¥9.90')
    await phone.answer('支付成功')
    await phone.see('兑换成功')
    await phone.back()
    await phone.see('看进度')
  },

  async 'get a code online, and say without a name what it was like'({ member, pass }) {
    const phone = await member(1000)
    await phone.open('/pages/exchange/detail?id=26')
    await phone.tap('立即兑换')
    await phone.tap('提交订单')
    await phone.see('兑换成功')
    pass(61_000)
    await phone.takeRewards()
    await phone.open('/pages/trade/order/list')
    await phone.tap('拾光影院线上片库，看三十天')
    await phone.tap('看兑换内容')
    await phone.tap('复制去用')
    await phone.see('已复制')

    await phone.open('/pages/trade/order/list')
    await phone.tap('写评价')
    await phone.tap('物超所值')
    await phone.fill('用起来怎么样？不写也可以', '老片子很全')
    await phone.photograph('.add')
    await phone.tap('匿名评价')
    await phone.tap('发布评价')
    // Back in the list there is no second form.
    await phone.tap('看评价')
    await phone.see('匿名用户')
    await phone.tap('拾光影院线上片库，看三十天')
    await phone.see('匿名用户')
    await phone.see('老片子很全')
  },
} satisfies Record<string, Road>
