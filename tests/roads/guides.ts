import type { Road } from './lib/world'

export default {
  async 'follow a guide from its writer’s page, and be paid for the first place'({ member }) {
    const phone = await member()
    await phone.takeRewards()
    await phone.open('/pages/user/user-profile/index?id=2')
    await phone.tap('下班以后的运河｜轻松不赶路')
    await phone.tap('打卡 +8', '.pk-step:first-child')
    await phone.see('获得 8 枚金蛋')
    await phone.tap('知道了')
    await phone.see('已打卡', '.pk-step:first-child')
  },

  async 'write a guide, and take it down'({ member }) {
    const phone = await member()
    await phone.takeRewards()
    await phone.open(`/pages/citywalk/guide-edit?city=${encodeURIComponent('杭州')}`)
    await phone.tap('湖滨', '.chips')
    await phone.tap('武林', '.chips')
    await phone.tap('发布攻略')
    await phone.tap('看看攻略')
    await phone.tap('下架这篇攻略')
    await phone.see('已下架，只有你看得到')
  },

  async 'read a route book, and tip for it'({ member }) {
    const phone = await member(50)
    await phone.takeRewards()
    await phone.open(`/pages/citywalk/guide-list?city=${encodeURIComponent('杭州')}`)
    await phone.tap(/^湖滨的晚风/)
    await phone.tap('翻开路书')
    await phone.see('1 / 5')
    await phone.tap('.reader .pk-act:first-child')
    await phone.tap('评价')
    await phone.fill('哪一站最喜欢，哪里走得累？', '晚上八点灯最亮')
    await phone.tap('10', '.tips')
    await phone.tap('发布，打赏 10 枚金蛋')
    await phone.see('感谢你的评价，获得 5 金蛋奖励')
    await phone.tap('知道了')
    await phone.see('晚上八点灯最亮')
  },
} satisfies Record<string, Road>
