import { addAddress } from './lib/address'
import type { Road } from './lib/world'

export default {
  async 'thank the author of a post with gold eggs'({ member }) {
    const giver = await member(100)
    await giver.open('/pages/tab-community/index')
    await giver.tap('下班绕了一小段路，刚好赶上日落。湖边的长椅还空着一半，给你们留的。')
    await giver.tap('打赏')
    await giver.tap('支持')
    await giver.fill('喜欢哪一句', '谢谢你留的长椅')
    await giver.tap('20', '.pk-bar')
    await giver.tap('送出')
    await giver.see('送出了')
    // Back at the post.
    await giver.see('.tip')
    await giver.open('/pages/user/integral/detail')
    await giver.see('打赏给阿栗')
  },

  async 'get what a post shows, in two ways'({ member }) {
    const buyer = await member(900)
    await buyer.open('/pages/community/product-detail?id=15')
    await buyer.tap('去兑换')
    await buyer.tap('选一个收货地址')
    await addAddress(buyer)
    await buyer.tap('确认兑换', '.pk-bar')
    await buyer.see('换到了')
    await buyer.see('去兑换')

    // Some of it costs money, and the parcel too.
    await buyer.open('/pages/community/product-detail?id=105')
    await buyer.tap('去兑换')
    await buyer.see('+ ¥26.00')
    await buyer.tap('确认兑换', '.pk-bar')
    await buyer.tap('付款 ¥26.00')
    await buyer.answer('支付成功')
  },
} satisfies Record<string, Road>
