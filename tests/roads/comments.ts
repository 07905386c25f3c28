/*
 * A member comments under a post with a picture, and another one replies. The count is read
 * before, after the comment and after the reply, and the second phone reads what the first one
 * wrote.
 */
import type { Road } from './lib/world'

export default {
  async 'say something under a post, with a picture, and be answered'(world) {
    const [asking, answering] = [await world.member(), await world.member()]
    await asking.open('/pages/community/detail?id=17')
    await asking.see('0 条评论')
    // The signs < and & must come back on the other phone as they were typed, not as markup or
    // escapes.
    await asking.fill('说句话吧', '换完 a<b & c 了吗')
    await asking.photograph('.icon')
    // The picture has to be in place before the comment is sent.
    await asking.see('.remove')
    await asking.tap('发送')
    // The first words under somebody else's post bring an egg.
    await asking.see('奖励已到账')
    await asking.see('1 条评论')

    await answering.open('/pages/community/comment?postId=17')
    await answering.see('换完 a<b & c 了吗')
    await answering.tap('回复')
    await answering.fill('想回什么？', '还差一盆')
    await answering.tap('发送')
    await answering.see('还差一盆')

    await asking.open('/pages/community/detail?id=17')
    // A reply counts like a comment, so one of each makes 2.
    await asking.see('2 条评论')
    await asking.see('还差一盆')
  },
} satisfies Record<string, Road>
