import { SAMPLE_PLACES } from '../../server/samples/walk-places'
import { joinBySms } from './lib/login'
import type { Road } from './lib/world'

export default {
  async 'plan two days as a visitor, log in, and get one trip'(world) {
    const phone = await world.stranger()
    await phone.open(`/pages/citywalk/trip-create?city=${encodeURIComponent('杭州')}`)
    await phone.tapTwice('两人')
    await phone.fill('还有谁？比如：小狗', '小狗')
    await phone.tap('加上')
    await phone.tap('下一步')
    await phone.tap('保持原计划')
    await phone.tap('下一步')
    await phone.tap('老街')
    await phone.see('拱宸桥')
    for (let step = 3; step < 8; step++) await phone.tap('下一步')
    await phone.tap('排好这 2 天')
    await joinBySms(phone, world)

    await phone.see('两人 + 小狗')
    await phone.tap('排好这 2 天')
    await phone.see('第 2 天')
    await phone.open('/pages/citywalk/trip-plans')
    await phone.see('次行程')
    await phone.see('1', '.pk-fact:first-child')
  },

  async 'walk a trip without a signal, and have every stop count afterwards'({ member }) {
    const phone = await member()
    await phone.takeRewards()
    await phone.open('/pages/citywalk/trip-create?spot_ids=1,101,102&minutes=200&step=8')
    await phone.tap('排好这一天')
    await phone.tap('离线包')
    await phone.tap('存到本地')
    await phone.see('离线包已就绪')
    await phone.back()

    await phone.signal(false)
    await phone.tap('去拱宸桥')
    await phone.see('第 1 站 / 共 3 站')
    await phone.tap(/洗手间$/)
    await phone.see('最远撤退')
    await phone.back()
    await phone.tap(/雨天版$/)
    await phone.see('重试')
    await phone.back()
    for (const [index, id] of [1, 101, 102].entries()) {
      await phone.stand(SAMPLE_PLACES.find((place) => place.id === id)!)
      await phone.tap('我到了')
      await phone.see(new RegExp(`${index + 1} 次到站存在手机里`))
    }
    await phone.see('这趟的站点都到过了，去看复盘')

    await phone.signal(true)
    await phone.see('已补交 3 条离线打卡，+15 枚金蛋')
    await phone.open('/pages/citywalk/trip-plans')
    await phone.see('3/3 站')
    await phone.see('已走完', '.trip')
  },
} satisfies Record<string, Road>
