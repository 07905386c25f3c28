import type { Road } from './lib/world'

export default {
  async 'thank the author of a post with gold eggs'({ member }) {
    const giver = await member(100)
    await giver.open('/pages/tab-community/index')
    await giver.tap('下班绕了一小段路，刚好赶上日落。湖边的长椅还空着一半，给你们留的。')
    await giver.tap('打赏')
    await giver.tap('支持')
    await giver.fill('喜欢哪一句', '谢谢你留的长椅')
    await giver.tap('20', '.pk-bar')
    await giver.tap('送出')
    await giver.see('送出了')
    // Back at the post.
    await giver.see('.tip')
    await giver.open('/pages/user/integral/detail')
    await giver.see('打赏给用户 2')
  },
} satisfies Record<string, Road>
