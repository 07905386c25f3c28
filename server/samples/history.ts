import type { Values } from '../database'
import { DAY } from '../time'
import { SAMPLE_MEMBERS } from './members'

/** What stood in the book before today. */
export function openingRows(now: number): Values[] {
  return SAMPLE_MEMBERS.map(({ id, days, eggs }) => (
    { member_id: id, account: 'eggs', amount: eggs, balance: eggs, kind: 'system', title: '新人礼', source: `opening:${id}`, created_at: now - days * DAY }))
}

export function openingNotifications(now: number): Values[] {
  const told = (hours: number, category: string, title: string, content: string, route = '', read = false) =>
    ({ member_id: 1, category, title, content, route, read_at: read ? now - hours * 3600_000 + 60_000 : null, created_at: now - hours * 3600_000 })
  return [
    told(26 * 24, 'system', '欢迎来到 Pembrik', '签到、逛门店、漫步和小游戏都能得金蛋，攒够了来兑换好物。', '/pages/tab-task/index', true),
    told(50, 'task', '任务审核通过', '「给折角书店写一句推荐」已通过，奖励已到账。', '/pages/task/my-tasks', true),
    told(20, 'interaction', '阿栗关注了你', '去看看她最近去了哪里。'),
    told(5, 'activity', '周末漫步开放报名', '沿运河走到拱宸桥，走完 4 站得 90 枚金蛋。', '/pages/citywalk/index'),
    told(2, 'order', '商家已发货', '「晴雨两用折伞」正在路上，预计周日送到。', '/pages/order/list'),
  ]
}
