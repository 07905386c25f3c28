/*
 * Two phones log in, write to each other and pass on a gift of gold eggs. Both stay on their chat
 * page, so each line that one sends has to appear on the other without opening it again. Only at
 * the end does the friend leave, to find the gift in the account.
 */
import { logInBySms } from './lib/login'
import type { Road } from './lib/world'

export default {
  async 'write to a friend and give them gold eggs'({ stranger, codeSentTo }) {
    const [host, friend] = [await stranger(), await stranger()]
    // The ids are written out, so the host has to be member 1 and the friend member 2.
    const sides = [
      { phone: host, number: '13800000001', other: 2 },
      { phone: friend, number: '13800000002', other: 1 },
    ]
    // One after the other, since each login waits for its own code.
    for (const { phone, number, other } of sides) {
      await phone.open(`/pages/social/chat/index?to_user_id=${other}`)
      await phone.tap('登录')
      await logInBySms(phone, number, codeSentTo)
      await phone.see('还差一点点，再攒两天')
    }
    await host.fill('说点什么', '明天几点？')
    await host.tap('发送')
    await friend.see('明天几点？')
    await friend.fill('说点什么', '三点，老地方')
    await friend.tap('发送')
    await host.see('三点，老地方')

    await host.tap('.is-plus')
    await host.tap('金蛋红包', '.grid')
    await host.fill('0', '30')
    await host.fill('恭喜发财，大吉大利', '请你喝茶')
    await host.tap('塞进红包')
    await friend.see('请你喝茶')
    await friend.tap('点开领取')
    await friend.see('领到 30 枚金蛋')
    // The giver's side must learn of the taking as well, on the page that is still open.
    await host.see('已领取')
    await friend.open('/pages/user/integral/detail')
    await friend.see('收到林小满的红包')
  },
} satisfies Record<string, Road>
