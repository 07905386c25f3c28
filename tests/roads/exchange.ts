/*
 * A member pays for a gift and sends its link, and a friend takes it and fills in where it goes.
 * The giver never enters an address.
 */
import type { Road } from './lib/world'

export default {
  async 'give a gift that a friend takes'({ member }) {
    const giver = await member(1000)
    await giver.open('/pages/tab-exchange/index')
    await giver.tap('手作粗陶茶壶，一壶配两只小杯')
    await giver.tap('送给朋友')
    await giver.tap('支付并送出')
    await giver.tap('付款 ¥9.90')
    await giver.answer('支付成功')
    await giver.tap('发送给朋友')

    const friend = await member()
    // What was sent is read from the giver's clipboard and followed as a link.
    await friend.follow(await giver.copied())
    await friend.tap('收下礼物')
    await friend.fill('请填写姓名', '老周')
    await friend.fill('请填写手机号', '13800000003')
    await friend.fill('如：广东省广州市天河区', '浙江省杭州市上城区')
    await friend.fill('街道、门牌号', '中山中路 31 号')
    await friend.tap('确认收下')
    await friend.tap('查看我的礼物')
    await friend.see('待发货')
  },
} satisfies Record<string, Road>
