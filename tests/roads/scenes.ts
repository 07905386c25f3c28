import { joinBySms } from './lib/login'
import type { Road } from './lib/world'

export default {
  async 'find a campaign by the number on its code, do its tasks and collect what they bring'(world) {
    const guest = await world.stranger()
    await guest.open('/pages/social/scene/scan')
    await guest.tap('扫不了？输入码上的数字')
    await guest.fill('请输入码上的数字', '1001')
    await guest.tap('确定')
    await joinBySms(guest, world)
    await guest.takeRewards()
    await guest.see('找到活动了')
    await guest.tap('去做任务')
    await guest.see('完成前置任务后领取')
    // With the gold eggs that have come so far.
    for (const [task, eggs] of Object.entries({ 收藏慢渡咖啡: '5', 今天来过: '35', 见面金蛋: '40' })) {
      await guest.tap(task)
      await guest.see(eggs)
    }
    await guest.tap('桂花曲奇一块')
    await guest.see('请出示以下核销码给店员')
    await guest.tap('我知道了')
    await guest.back()
    await guest.tap('我参加的活动')
    await guest.tap('结账时多一份桂花香')
    await guest.tap('领取权益')
    await guest.tap('领取')
    await guest.see('权益已发放')
  },
} satisfies Record<string, Road>
