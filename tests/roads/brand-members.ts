import type { Road } from './lib/world'

export default {
  async 'join a brand, and pay it in advance'({ member }) {
    const phone = await member()
    await phone.open('/pages/venue/brand/member?brand_id=7&homepage_id=7')
    await phone.takeRewards()
    await phone.tap('免费加入会员 +300 金蛋')
    await phone.see(/^MB \d{4} \d{4}$/)
    await phone.tap('余额、明细和套餐')
    await phone.tap('确认充值')
    await phone.answer('支付成功')
    await phone.see('¥100.00')
    // What the top-up and joining brought lies in the one book, and says so.
    await phone.open('/pages/venue/brand/integral-detail?brand_id=7')
    await phone.see('储值送的金蛋')
    await phone.see('加入一盏茶社会员')
  },
} satisfies Record<string, Road>
