/** What member 1 has been told so far. */
import type { Values } from '../database'
import { HOUR } from '../time'

/**
 * Every time is counted back from `now`, in the unit of `HOUR`, so the list keeps its ages
 * whenever the server is set up. It runs from oldest to newest: 125 days, then 60, 50, 20, 5 and 2
 * hours.
 */
export function openingNotifications(now: number): Values[] {
  // `hours` is the age of the notice. A read one gets a `read_at` 60,000 after its `created_at`,
  // so it is never read before it was sent; an unread one gets null.
  const notice = (hours: number, category: string, title: string, content: string, route = '', read = false) => ({
    member_id: 1,
    category,
    title,
    content,
    route,
    read_at: read ? now - hours * HOUR + 60_000 : null,
    created_at: now - hours * HOUR,
  })
  // Only the activity notice has `biz_type` and `biz_id`. The other rows lack these keys
  // altogether instead of holding null, so whatever stores the rows meets two shapes.
  return [
    notice(
      125 * 24,
      'system',
      '欢迎来到 Pembrik',
      '签到、做任务、逛门店和玩小游戏都能得金蛋，攒够了来兑换好物。',
      '/pages/tab-task/index',
      true,
    ),
    notice(
      60,
      'task',
      '任务没有通过审核',
      '「写一条真实的汤圆评价」：照片里看不到汤圆，换一张清楚的再试试。',
      '/pages/task/detail?id=16',
      true,
    ),
    notice(50, 'task', '任务审核通过', '「给折角书店写一句推荐」已通过，奖励已到账。', '/pages/task/my-tasks', true),
    notice(20, 'interaction', '阿栗关注了你', '去看看她最近去了哪里。', '/pages/user/user-profile/index?userId=2'),
    {
      ...notice(5, 'activity', '运河灯会开始报名', '傍晚六点，小河直街码头，一起放一盏灯。', '/pages/activity/detail?id=1'),
      biz_type: 'activity',
      biz_id: 1,
    },
    notice(2, 'order', '商家已发货', '「晴雨两用折伞，轻到 210 克」正在路上。', '/pages/exchange/exchange-records'),
  ]
}
