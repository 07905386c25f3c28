import type { Road } from './lib/world'

export default {
  async 'take the last place of a race, pay for it, and leave again'(world) {
    const [quick, late] = [await world.member(), await world.member()]
    await quick.open('/pages/territory/map')
    await quick.see('还没有领地，跑一圈试试')
    await quick.tap('.grip')
    await quick.tap('商圈赛事报名')
    await late.open('/pages/territory/events')
    await late.see('名额 7/8')

    await quick.tap('.pk-card:has-text("桥西环骑") .app-button')
    await quick.answer('支付成功')
    await quick.see('参赛号 008')
    await late.tap('.pk-card:has-text("桥西环骑") .app-button')
    await late.see('名额已满')

    await quick.tap('退赛')
    await quick.answer('退赛')
    await quick.see('已退款')
  },
} satisfies Record<string, Road>
