import { joinBySms } from './lib/login'
import type { Road } from './lib/world'

export default {
  async 'invite a friend'(world) {
    const host = await world.member()
    await host.open('/pages/user/invite')
    await host.see('还没有朋友加入')
    await host.tap('微信好友')

    const friend = await world.stranger()
    await friend.follow(await host.copied())
    // They look around first, and meet the author of a post.
    await friend.tap('社区')
    await friend.tap('阿栗')
    await friend.tap('+ 关注')
    await joinBySms(friend, world)
    await friend.see('下班绕一小段路')

    await host.open('/pages/user/invite')
    await host.see('等待首个平台任务')
  },
} satisfies Record<string, Road>
