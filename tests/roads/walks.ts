import type { Road } from './lib/world'

export default {
  async 'walk from a city to a place, light it up, and write from its quarter'({ member }) {
    const phone = await member()
    await phone.takeRewards()
    await phone.open(`/pages/citywalk/index?city=${encodeURIComponent('杭州')}`)
    await phone.tap('拱宸桥和小河直街')
    await phone.tap('立即打卡')
    await phone.see('今天已打卡 · 共 1 次')

    await phone.tap('大兜路历史街区')
    await phone.tap('查看详情')
    await phone.tap('点亮这里')
    await phone.see(/你是第 \d+ 个点亮这里的人/)

    await phone.back()
    await phone.tap('大家说')
    await phone.tap('写动态')
    await phone.fill('说说这里好吃的', '香积寺门口的面馆，十点就卖完了')
    await phone.tap('发布')
    await phone.see('香积寺门口的面馆，十点就卖完了')
  },
} satisfies Record<string, Road>
