/** The ways into the area's pages, and the pages there that only tell something. */
import { REFUSED } from '@/api/codes'
import type { marketingApi } from '@/api/modules/marketing'
import { laddersOf } from '../ladders'
import { openOffers } from '../../orders/offers'
import { legStatus, RELAY_LEGS } from '../relay'
import { answers, defineFamily, refuse, type Database } from '../../family'
import { ACTIVITY_SECTIONS } from '../../samples/marketing'

const EVENT = {
  id: 1,
  name: '2026年度用户大会',
  description: '欢迎参加年度盛会，签到即可获得专属金蛋奖励',
  timeRange: '2026.07.15 08:00 - 18:00',
  today_checked: false,
  records: [
    { id: 1, date: '07/14', time: '09:30' },
    { id: 2, date: '07/13', time: '10:15' },
  ],
}

const RELAY = {
  rules: [
    '每周一场接力，每一棒的奖励每人领一次',
    '完成接力后自动获得金蛋奖励',
    '分享接力链接邀请好友参与可获额外奖励',
    '这一周的奖励，下周一统一发放',
  ],
  countdown: '',
}

/** How many sales run now. */
function badgeOf(db: Database, url: string, now: number): string | undefined {
  const kind = url.endsWith('/seckill/index') ? 'seckill' : url.endsWith('/group-buy/index') ? 'group' : undefined
  const count = kind ? openOffers(db, kind, now) : 0
  return count ? `${count} 件` : undefined
}

const sections = (db: Database, now: number) =>
  ACTIVITY_SECTIONS.map(({ title, items }) => ({ title, items: items.map((entry) => ({ ...entry, badge: badgeOf(db, entry.url, now) })) }))

export default defineFamily({
  spoken: {
    '/marketing/activities': 'name desc badge section',
    '/marketing/activity-categories': 'title name desc badge',
    '/marketing/reunion/rules': 'rules bonus',
    '/event-checkin/': 'name description',
    '/ladder-rewards': 'config_name target_type_text reward_name',
  },
  routes: {
    'GET /marketing/activities': answers<typeof marketingApi.getActivities>(({ db, now }) => ({
      list: sections(db, now).flatMap(({ title, items }) => items.map((entry) => ({ ...entry, section: title }))),
    })),
    'GET /marketing/activity-categories': answers<typeof marketingApi.getActivityCategories>(({ db, now }) => ({
      sections: sections(db, now),
    })),
    'GET /ladder-rewards': answers<typeof marketingApi.getLadderRewards>(({ db, visitorId }) => laddersOf(db, visitorId)),
    'GET /event-checkin/:id': answers<typeof marketingApi.getEventCheckin>(({ input }) =>
      input.id() === EVENT.id ? EVENT : refuse(REFUSED.notThere, '活动不存在'),
    ),
    'GET /marketing/reunion/rules': answers<typeof marketingApi.getReunionRules>(({ db, visitorId, now }) => ({
      ...RELAY,
      rewards: RELAY_LEGS.map(({ points, bonus }, i) => ({
        level: i + 1,
        points,
        bonus,
        status_text: visitorId ? legStatus(db, visitorId, i + 1, now) : '',
      })),
      participants: db.value<number>(
        "SELECT COUNT(DISTINCT member_id) FROM action WHERE name = 'game' AND subject IN ('reunion_relay', 'yuxiang_relay')",
        {},
      )!,
    })),
  },
})
