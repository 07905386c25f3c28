/*
 * One phone, without logging in, goes from a brand to the board it stands on, then to the reasons
 * for a shop's rank and on to the shop itself.
 */
import type { Road } from './lib/world'

export default {
  async 'follow the honour of a brand to its board, and see how a place came about'({ stranger }) {
    const phone = await stranger()
    await phone.open('/pages/venue/brand/index?id=1')
    await phone.tap(/家门店，\d+ 家上榜/)
    await phone.tap('必吃榜')
    await phone.tap('慢渡咖啡（湖滨店）')
    await phone.see('这个名次怎么来的')
    await phone.tap('去看看')
    await phone.see('慢渡咖啡（湖滨店）')
  },
} satisfies Record<string, Road>
