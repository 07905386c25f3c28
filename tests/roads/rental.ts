import type { Road } from './lib/world'

const MONTH = 30 * 24 * 3600_000

export default {
  async 'rent a camera and get the deposit back'({ member, pass }) {
    const phone = await member(2000)
    await phone.open('/pages/tab-user/index')
    await phone.tap('金蛋租物')
    await phone.tap('入门微单相机')
    await phone.tap('我要租')
    await phone.answer('我要租')
    await phone.tap('我的租赁')
    await phone.see('租赁中', '.pk-card')
    pass(MONTH)
    await phone.open('/pages/user/integral-detail')
    await phone.see('1,520')
    await phone.see('+600')
  },
} satisfies Record<string, Road>
