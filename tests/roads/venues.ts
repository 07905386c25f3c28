import { HOUR } from '../../server/time'
import { untilNoon } from './lib/clock'
import type { Road } from './lib/world'

export default {
  async 'scan a table, play for an hour, change one’s mind at the till, and pay'({ member, pass }) {
    pass(untilNoon())
    const phone = await member()
    await phone.open('/pages/venue/confirm?venue_id=1')
    await phone.tap('开始使用', '.pk-bar')
    await phone.see('结束并付款')
    pass(HOUR)
    // Found again from one's own page.
    await phone.open('/pages/tab-user/index')
    await phone.tap('场地订单')
    await phone.tap('后院台球桌')
    await phone.see(/^01:00:\d\d$/)
    await phone.tap('结束并付款')
    await phone.tap('结束')
    await phone.tap('取消')
    await phone.see('等你付款')
    await phone.tap('付款 ¥45.75')
    await phone.answer('支付成功')
    await phone.see('得到的金蛋')
    await phone.see('+55')
  },
} satisfies Record<string, Road>
