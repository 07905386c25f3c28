/** What the home page gathers from everywhere. */
import type { homeApi, HomeNotice } from '@/api/modules/home'
import { answers, defineFamily, pageFrom, type Database, type RowOf } from '../../family'
import { IN_HALL } from '../../play/game-boards'
import { gameOf } from '../../play/game-rows'
import { firstSteps } from '../../tasks/first-steps'
import { viewerOf } from '../../tasks/task-record'
import { DAY, dayText, HOUR, startOfDay, timeText } from '../../time'
import { findProducts } from '../../products/find-products'
import { findTasks, OF_OTHER_SHOPS, TASK_ORDERS } from '../../tasks/find-tasks'
import { openOffers } from '../../orders/offers'
import { runningPromotions } from '../../sales/promotions'

const ACTIVITY_TYPES = {
  trial: '免费试用',
  groupbuy: '拼团',
  seckill: '限时抢',
  recycle: '旧物换金蛋',
  bargain: '砍价',
  marketing: '品牌活动',
  promotion: '满减',
}
type ActivityType = keyof typeof ACTIVITY_TYPES

interface Activity extends RowOf<typeof TABLES, 'home_activity'> {
  type: ActivityType
  /** Several pictures are parted by two bars. */
  image: string
}

const SAMPLE_ACTIVITIES: [
  id: number,
  type: ActivityType,
  title: string,
  description: string,
  picture: string,
  items: number,
  hoursAgo: number,
][] = [
  [1, 'marketing', '运河灯会，一起放一盏灯', '傍晚六点，小河直街', 'covers/activity-lantern', 0, 1],
  [2, 'groupbuy', '三人成团，生吐司半价', '麦口袋，当天现烤', 'products/toast', 6, 2],
  [3, 'trial', '新品先试，喜欢再换', '每周都有新东西', 'products/mug', 7, 3],
  [4, 'seckill', '晚上八点，粗陶茶壶', '只有二十把', 'products/teapot', 8, 5],
  [5, 'marketing', '老粮仓市集，带一件旧物来', '换一件新故事回家', 'covers/activity-market', 0, 9],
  [7, 'recycle', '旧手机换金蛋', '上门来取，当天估价', 'products/headphones', 6, 20],
  [8, 'promotion', '到店满减，买够就少付', '咖啡、面包和旧书，付款时直接减', 'covers/brand-maikoudai', 0, 26],
]

/** How much of a kind is on offer now. What is counted nowhere else stands in the sample. */
const ON_OFFER: Partial<Record<ActivityType, (db: Database, now: number) => number>> = {
  trial: (db, now) => db.value<number>('SELECT COUNT(*) FROM trial WHERE ends_at > :now AND applied < stock', { now })!,
  groupbuy: (db, now) => openOffers(db, 'group', now),
  seckill: (db, now) => openOffers(db, 'seckill', now),
  promotion: (db, now) => runningPromotions(db, 0, now).length,
  // The activity centre reads it beside the pop-up stores.
  marketing: (db, now) => db.value<number>('SELECT COUNT(*) FROM popup_store WHERE starts_at <= :now AND ends_at > :now', { now })!,
}

/** Who takes part, from where it is counted. */
const TAKING_PART: Partial<Record<ActivityType, string>> = {
  trial: 'SELECT SUM(applied) FROM trial',
  groupbuy: "SELECT SUM(taken) FROM offer WHERE kind = 'group'",
  seckill: "SELECT SUM(taken) FROM offer WHERE kind = 'seckill' AND starts_at <= :now AND ends_at > :now",
  recycle: 'SELECT COUNT(DISTINCT member_id) FROM recycling',
}
const takingPart = (db: Database, type: ActivityType, now: number) =>
  (TAKING_PART[type] && db.value<number | null>(TAKING_PART[type], { now })) || 0

/** The brands' activities have the numbers of those that one registers for, and are called and counted as there. */
const EVENT = 'SELECT title, cover AS image, taken AS participant_count FROM activity WHERE id = :id'

const activityRecord = (db: Database, now: number, { type, items, last_at, ...rest }: Activity) => ({
  ...rest,
  participant_count: takingPart(db, type, now),
  ...(type === 'marketing' && db.one<{ title: string; image: string; participant_count: number }>(EVENT, { id: rest.id })),
  route: type === 'marketing' ? `/pages/activity/detail?id=${rest.id}` : '',
  activity_type: type,
  type_name: ACTIVITY_TYPES[type],
  item_count: ON_OFFER[type]?.(db, now) ?? items,
  last_participated_at: timeText(last_at),
})

/** Games that everybody plays. */
const FAVOURITES = 6

const OPEN = `p.id IS NULL AND (t.ends_at = 0 OR t.ends_at > :now) AND (t.quota = 0 OR t.taken < t.quota) AND ${OF_OTHER_SHOPS}`

const TABLES = `
  CREATE TABLE home_notice (id INTEGER PRIMARY KEY, title TEXT NOT NULL, content TEXT NOT NULL, is_top INTEGER NOT NULL, created_at INTEGER NOT NULL);
  CREATE TABLE home_activity (
    id INTEGER PRIMARY KEY, type TEXT NOT NULL, title TEXT NOT NULL, description TEXT NOT NULL, image TEXT NOT NULL,
    items INTEGER NOT NULL, last_at INTEGER NOT NULL);
`

export default defineFamily({
  tables: TABLES,
  catalogues: ['home_notice', 'home_activity'],
  renews: { home_notice: '0', home_activity: '0' },
  firstData: (now) => ({
    home_notice: [
      {
        id: 1,
        title: '去喝一杯桂花拿铁',
        content: '到任一家慢渡咖啡点一杯，拍张照片，得 60 枚金蛋。',
        is_top: 1,
        created_at: now - 20 * HOUR,
      },
      {
        id: 2,
        title: '周六下午，折角书店讲讲这座城从前的河',
        content: '三点开始，老店长带来一批旧地图。',
        is_top: 0,
        created_at: now - 44 * HOUR,
      },
      {
        id: 3,
        title: '连续签到满 7 天，多得 30 枚金蛋',
        content: '这份奖励 31 天领一次。漏掉的一天可以补签，每月最多 5 次。',
        is_top: 0,
        created_at: now - 90 * HOUR,
      },
    ],
    home_activity: SAMPLE_ACTIVITIES.map(([id, type, title, description, picture, items, hoursAgo]) => ({
      id,
      type,
      title,
      description,
      image: `/static/images/${picture}.png`,
      items,
      last_at: now - hoursAgo * HOUR,
    })),
  }),
  spoken: {
    '/home': 'title subtitle description content',
    '/home/hot-': 'name scope_summary',
    '/home/newbie-tasks': 'name',
    '/home/high-reward-tasks': 'name',
  },
  routes: {
    'GET /home/notices': answers<typeof homeApi.getHomeNotices>(({ db, input }) =>
      db
        .all<Omit<HomeNotice, 'created_at'> & { created_at: number }>(
          'SELECT * FROM home_notice ORDER BY is_top DESC, created_at DESC LIMIT :limit',
          { limit: input.integer('limit', 5, 1, 50) },
        )
        .map((notice) => ({ ...notice, created_at: timeText(notice.created_at) })),
    ),

    /** Until all of them are done; for the rest of that day the page congratulates. */
    'GET /home/newbie-tasks': answers<typeof homeApi.getNewbieTasks>(({ db, visitorId, now }) => {
      const list = firstSteps(db, viewerOf(db, visitorId), now).map((task) => ({ ...task, is_done: task.is_completed }))
      const today = dayText(now)
      return { is_newbie: list.some(({ is_done, audit_time }) => !is_done || audit_time.startsWith(today)), list }
    }),
    'GET /home/hot-tasks': answers<typeof homeApi.getHomeHotTasks>((call) => findTasks(call, `${TASK_ORDERS.popularity}, t.id`, OPEN).list),
    'GET /home/high-reward-tasks': answers<typeof homeApi.getHomeHighRewardTasks>((call) => findTasks(call, TASK_ORDERS.reward, OPEN).list),
    'GET /home/hot-exchange-products': answers<typeof homeApi.getHotExchangeProducts>(
      (call) => findProducts(call, ({ stock }) => stock > 0).list,
    ),

    'GET /home/hot-activities': answers<typeof homeApi.getHotActivities>(({ db, input, now }) => {
      const types = input.text('types', Object.keys(ACTIVITY_TYPES).join()).split(',')
      if (types.join() === 'promotion') {
        const promotions = runningPromotions(db, input.integer('brand_id', 0, 0), now)
        return pageFrom(promotions, input.page(20))
      }
      const list = db
        .all<Activity>('SELECT id, type, title, description, image, items, last_at FROM home_activity ORDER BY id')
        .filter(({ type }) => types.includes(type))
        .map((activity) => activityRecord(db, now, activity))
        .sort((one, other) => other.participant_count - one.participant_count)
      return pageFrom(list, input.page())
    }),

    'GET /home/hot-games': answers<typeof homeApi.getHotGames>(({ db, input, now }) => {
      const games = db
        .all<{ code: string; last_played_at: number; participant_user_count: number; sent_integral: number; consumed_integral: number }>(
          `SELECT game AS code, players AS participant_user_count, reward AS sent_integral, cost AS consumed_integral, last_at AS last_played_at
          FROM game_total WHERE ${IN_HALL} ORDER BY rounds DESC, game LIMIT :limit`,
          { limit: input.page(20).size },
        )
        .map(({ code, last_played_at, ...figures }) => {
          const { name, line, category } = gameOf(code)
          return {
            game_id: code,
            game_type: code,
            name,
            description: line[0],
            category,
            ...figures,
            last_played_at: timeText(last_played_at),
          }
        })
      // Whoever comes back finds another one first, each day.
      const first = Math.round(startOfDay(now) / DAY) % Math.min(FAVOURITES, games.length || 1)
      return [...games.slice(first, FAVOURITES), ...games.slice(0, first), ...games.slice(FAVOURITES)]
    }),
  },
})
