import { joinBySms } from './lib/login'
import type { Road } from './lib/world'

export default {
  async 'join by SMS code'(world) {
    const phone = await world.stranger()
    await phone.open('/')
    await phone.tap('跳过')
    await phone.tap('登录')
    await joinBySms(phone, world)
    await phone.see('今天来签到')
  },
} satisfies Record<string, Road>
