import type { Road } from './lib/world'

export default {
  async 'read on without a signal and after a video'({ member }) {
    const phone = await member()
    await phone.open('/pages/activity/index')
    await phone.tap('玩游戏、抽奖和更多')
    await phone.tap('小说')
    await phone.tap('灯下的修表匠')
    await phone.tap('不肯上锁的怀表')
    await phone.see(/第 2\/8 章/)
    await phone.signal(false)
    await phone.tap('下一章')
    await phone.see(/网络|连接/)
    await phone.see('不肯上锁的怀表')
    await phone.see(/第 2\/8 章/)
    await phone.signal(true)
    await phone.tap('下一章')
    await phone.see('停在七点零五分')
    await phone.tap('下一章')
    await phone.tap('看广告免费读')
    await phone.see('已看完，可以关闭')
    await phone.tap('关闭')
    await phone.see(/第 4\/8 章/)
    await phone.tap('4 / 8')
    await phone.see('继续阅读第 4 章')
  },
} satisfies Record<string, Road>
