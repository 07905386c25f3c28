import type { Road } from './lib/world'

export default {
  async 'light up a place on the way, and write from its quarter'({ member }) {
    const phone = await member()
    await phone.takeRewards()
    await phone.open(`/pages/citywalk/index?city=${encodeURIComponent('杭州')}`)
    // Whoever is near a place lights it up on the way.
    await phone.see(/点亮「大兜路历史街区」/)
    await phone.tap('拱宸桥和小河直街')
    await phone.tap('立即打卡')
    await phone.see('今天已打卡 · 共 1 次')

    await phone.tap('大兜路历史街区')
    await phone.tap('查看详情', '#open-spot')
    await phone.see(/你是第 \d+ 个点亮这里的人/)

    await phone.back()
    await phone.tap('.part .pk-tab:last-child')
    await phone.tap('写动态')
    await phone.fill('说说这里好吃的', '香积寺门口的面馆，十点就卖完了')
    await phone.tap('发布')
    await phone.see('香积寺门口的面馆，十点就卖完了')
  },
} satisfies Record<string, Road>
