import type { Road } from './lib/world'

export default {
  async 'invite a friend'({ member, stranger, newNumber, codeSentTo }) {
    const host = await member()
    await host.open('/pages/user/invite')
    await host.see('还没有朋友加入')
    await host.tap('微信好友')
    const link = new URL((await host.copied()).split('\n').at(-1)!)

    const friend = await stranger()
    const number = newNumber()
    await friend.open(link.pathname + link.search)
    // They look around first, and meet the author of a post.
    await friend.tap('社区')
    await friend.tap('阿栗')
    await friend.see('+ 关注')
    await friend.tap('+ 关注')
    await friend.fill('手机号', number)
    await friend.tap('.consent .box')
    await friend.tap('获取验证码')
    await friend.see(/秒后重发/)
    await friend.fill('6 位验证码', codeSentTo(number))
    await friend.tap('登录')
    await friend.see('下班绕一小段路')

    await host.open('/pages/user/invite')
    await host.see('等待首个任务')
  },
} satisfies Record<string, Road>
