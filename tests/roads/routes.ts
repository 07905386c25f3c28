import { MINUTE } from '../../server/time'
import type { Road } from './lib/world'

export default {
  async 'share a route, and see that somebody walked it'({ member, pass }) {
    const [maker, walker] = [await member(), await member()]
    await maker.open('/pages/citywalk/trip-routes')
    await maker.tap('我要出路线')
    await maker.tap('新建一条路线')
    await maker.tap('湖滨', '.pk-chips')
    await maker.tap('湖滨美术馆')
    await maker.tap('孝女路老宅')
    await maker.fill('标题 4-30 字，如：北京路两小时吃喝线', '美术馆到老宅')
    await maker.tap('提交审核')
    await maker.see('待审核')

    pass(2 * MINUTE)
    await walker.open('/pages/citywalk/trip-routes')
    await walker.tap('美术馆到老宅')
    await walker.tap('按这条走')
    await walker.tap('下一步')
    await walker.tap('下一步')
    await walker.see(/湖滨美术馆/)

    await maker.open('/pages/citywalk/trip-my-routes')
    await maker.see('已上线')
    await maker.see('已被 1 人走过')
  },
} satisfies Record<string, Road>
