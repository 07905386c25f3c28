import type { Road } from './lib/world'

export default {
  async 'finish a task and get its eggs'({ member }) {
    const phone = await member()
    await phone.open('/pages/tab-task/index')
    await phone.tap('品牌')
    await phone.tap('收藏慢渡咖啡')
    await phone.tap('领取任务')
    await phone.tap('关注')
    await phone.see(/^收藏慢渡咖啡/, '.dialog')
    await phone.tap('收下')
    // The bar of the running task went with the reward.
    await phone.back()
    await phone.see('更多任务', '.pk-bar')
    await phone.back()
    await phone.turnTo('任务')
    await phone.see(/^今天赚了\s*20\s*枚金蛋$/)
  },

  async 'open two chests, the second for a video'({ member, pass }) {
    const phone = await member()
    await phone.open('/pages/tab-task/index')
    await phone.tap('开宝箱')
    await phone.tap('打开宝箱')
    await phone.see('宝箱打开了')
    pass(60_000)
    await phone.open('/pages/tab-task/index')
    await phone.tap('开宝箱')
    await phone.tap(/^看视频，最多/)
    await phone.see('已看完，可以关闭')
    await phone.tap('关闭')
    await phone.see('宝箱打开了')
  },
} satisfies Record<string, Road>
