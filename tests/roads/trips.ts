import { joinBySms } from './lib/login'
import type { Road } from './lib/world'

export default {
  async 'plan two days as a visitor, log in, and get one trip'(world) {
    const phone = await world.stranger()
    await phone.open(`/pages/citywalk/trip-create?city=${encodeURIComponent('杭州')}`)
    await phone.tap('两人')
    await phone.fill('还有谁？比如：小狗', '小狗')
    await phone.tap('加上')
    await phone.tap('下一步')
    await phone.tap('保持原计划')
    await phone.tap('下一步')
    await phone.tap('老街')
    await phone.see('拱宸桥')
    for (let step = 3; step < 8; step++) await phone.tap('下一步')
    await phone.tap('生成行程')
    await joinBySms(phone, world)

    await phone.see('杭州 2 天 · 两人 + 小狗')
    await phone.tap('生成行程')
    await phone.see('第 2 天')
    await phone.open('/pages/citywalk/trip-plans')
    await phone.see('次行程')
    await phone.see('1', '.pk-fact:first-child')
  },
} satisfies Record<string, Road>
