import type { Road } from './lib/world'

export default {
  async "top up a guest's stored value at the till, and charge it by its keys"({ neighbour, member }) {
    const guest = await member()
    await guest.open('/pages/venue/brand/member?brand_id=7&homepage_id=7')
    await guest.takeRewards()
    await guest.tap('免费加入会员 +300 金蛋')
    const code = await guest.read(/^MB \d{4} \d{4}$/)

    const clerk = await neighbour(9)
    await clerk.open('/pages/staff/verify')
    await clerk.tap('手动输入')
    await clerk.fill('券码、取货码或会员码', code)
    await clerk.tap('查看')
    for (const key of '36') await clerk.tap(key, '.keys')
    await clerk.see('储值还差 ¥36.00，先充值')
    await clerk.tap('充值')
    await clerk.tap('储值 100 元 ¥100.00')
    await clerk.tap('已收款，充值')
    // What was typed is still there.
    await clerk.tap('扣款 ¥36.00')
    await clerk.tap('好')

    await guest.tap('余额、明细和套餐')
    await guest.see('¥64.00')
  },
} satisfies Record<string, Road>
