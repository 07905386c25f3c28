/** The layouts of the tab pages and of the game center, each with its published version and the drafts of the back office. */
import type { PageConfig } from '@/utils/page-config/types'
import { defineFamily, refuse, type Database } from '../../family'

/** Which blocks a page shows, from top to bottom. Their titles are the page's own words, so that they follow its language. */
const LAYOUTS: Record<string, string[]> = {
  home: [
    'newbie_task',
    'hot_task',
    'high_reward_task',
    'home_activities',
    'home_games',
    'rank_points',
    'rank_game',
    'trial_online',
    'trial_device',
    'exchange_products',
  ],
  task: ['task_earnings_header', 'task_sprint_card', 'task_quick_entry', 'task_task_list'],
  exchange: ['exchange_wallet_card', 'exchange_daren_picks', 'exchange_product_grid'],
  community: ['community_topic_feed', 'community_ugc_feed'],
  user: ['user_quick_entry', 'user_menu'],
  game_center: [],
}

type Entry = [key: string, icon: string, link: string]

/** What the member's menu leads to, named by texts of the app for the same reason: first as small pictures, then as rows. */
const USER_TILES: Entry[] = [
  ['wallet', 'wallet', '/pages/user/wallet'],
  ['favorites', 'star', '/pages/user/favorites'],
  ['history', 'footprints', '/pages/user/history'],
  ['myContent', 'image', '/pages/user/my-content'],
  ['myReviews', 'compose', '/pages/user/my-reviews'],
  ['gifts', 'gift', '/pages/exchange/gift/list'],
  ['bookings', 'calendar', '/pages/tab-booking/index'],
  ['sessions', 'timer', '/pages/venue/orders'],
  ['trials', 'package', '/pages/trial/my/list'],
  ['props', 'tshirt', '/pages/user/my-props'],
  ['invite', 'personadd', '/pages/user/invite'],
  ['friends', 'staff', '/pages/user/friends'],
  ['brands', 'shop', '/pages/user/follows'],
  ['badges', 'medal', '/pages/user/badges'],
  ['tags', 'tag', '/pages/user/tags/index'],
]
const USER_ROWS: Entry[] = [
  ['messages', 'notification', '/pages/user/message/index'],
  ['membership', 'vip', '/pages/user-extra/member/index'],
  ['creator', 'sparkle', '/pages/user/daren/index'],
  ['rental', 'hourglass', '/pages/integral/integral-rental/index'],
  ['recycle', 'loop', '/pages/integral/integral-recycle/index'],
  ['addresses', 'location', '/pages/user/address'],
  ['help', 'headphones', '/pages/user/help'],
  ['settings', 'gear', '/pages/user/settings'],
]

/** What only merchants see, what only the people who work in a shop, and what only moderators. */
const MERCHANT_ROWS: Entry[] = [['merchant', 'briefcase', '/pages/merchant/index']]
const STAFF_ROWS: Entry[] = [['staff', 'scan', '/pages/staff/index']]
const MODERATOR_ROWS: Entry[] = [['moderation', 'shield', '/pages/community/review/index']]

const itemOf = ([key, icon, link_value]: Entry, marks: { tile?: 1; merchant_only?: 1; staff_only?: 1; moderator_only?: 1 } = {}) => ({
  id: key,
  link_type: 'page',
  link_value,
  // A badge stands where the app counts something under this name.
  extra: { key, icon, i18n_key: `userHome.${key}`, use_default_i18n: 1, badge_key: key, ...marks },
})
const itemsOf = (code: string) =>
  code === 'user_menu'
    ? [
        ...USER_TILES.map((entry) => itemOf(entry, { tile: 1 })),
        ...MERCHANT_ROWS.map((entry) => itemOf(entry, { merchant_only: 1 })),
        ...STAFF_ROWS.map((entry) => itemOf(entry, { staff_only: 1 })),
        ...MODERATOR_ROWS.map((entry) => itemOf(entry, { moderator_only: 1 })),
        ...USER_ROWS.map((entry) => itemOf(entry)),
      ]
    : []

const layoutOf = (codes: string[]): PageConfig => ({
  modules: codes.map((module_code, sort_order) => ({
    module_code,
    enabled: true,
    sort_order,
    title: '',
    config: {},
    items: itemsOf(module_code),
  })),
  theme: {},
  theme_scope: '',
})

interface LayoutRow {
  version_no: number
  content: string
}

const answerOf = ({ version_no, content }: LayoutRow): PageConfig => ({ ...(JSON.parse(content) as PageConfig), version_no })

const publishedLayout = (db: Database, page: string) =>
  db.one<LayoutRow>('SELECT version_no, content FROM page_layout WHERE page = :page AND is_published = 1 ORDER BY version_no DESC', {
    page,
  }) ?? refuse(404, '页面配置不存在')

export default defineFamily({
  tables: `
    CREATE TABLE page_layout (
      id INTEGER PRIMARY KEY, page TEXT NOT NULL, version_no INTEGER NOT NULL, is_published INTEGER NOT NULL,
      preview_token TEXT, content TEXT NOT NULL, UNIQUE (page, version_no));
    CREATE TABLE page_event (id INTEGER PRIMARY KEY, member_id INTEGER, event TEXT NOT NULL, created_at INTEGER NOT NULL)`,
  firstData: () => ({
    page_layout: Object.entries(LAYOUTS).map(([page, codes]) => ({ page, version_no: 1, is_published: 1, content: layoutOf(codes) })),
  }),
  routes: {
    'GET /page-config/:page': ({ db, input }) => answerOf(publishedLayout(db, input.text('page'))),
    'GET /page-config/:page/version': ({ db, input }) => ({ version_no: publishedLayout(db, input.text('page')).version_no }),
    'GET /page-config/:page/draft-preview': ({ db, input }) => {
      const values = { page: input.text('page'), id: input.id('version_id'), token: input.text('token') }
      const draft = db.one<LayoutRow>(
        'SELECT version_no, content FROM page_layout WHERE page = :page AND id = :id AND preview_token = :token',
        values,
      )
      return draft ? answerOf(draft) : refuse(403, '预览链接已过期')
    },
    'POST /page-config/event': ({ db, visitorId, body, now }) =>
      void db.insert('page_event', { member_id: visitorId, event: JSON.stringify(body).slice(0, 2000), created_at: now }),
  },
})
