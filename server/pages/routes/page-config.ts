/** The layouts of the tab pages and of the game center, each with its published version and the drafts of the back office. */
import { REFUSED } from '@/api/codes'
import type { PageConfig } from '@/utils/page-config/types'
import { defineFamily, refuse, type Database } from '../../family'
import { forgetOldReports, isShort } from '../../members/reports'

/**
 * Which blocks a page shows, from top to bottom. Their titles are the page's own words, so that they follow its language, and
 * the member's menu is what the app knows of its areas, until the back office chooses another.
 */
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

/**
 * The place in the list becomes `sort_order`, counted from 0: for the user page,
 * 'user_quick_entry' gets 0 and 'user_menu' gets 1. A page without codes, such as the game center,
 * gets a valid layout with no modules.
 */
const layoutOf = (codes: string[]): PageConfig => ({
  modules: codes.map((module_code, sort_order) => ({
    module_code,
    enabled: true,
    sort_order,
    title: '',
    config: {},
    items: [],
  })),
  theme: {},
  theme_scope: '',
})

interface LayoutRow {
  version_no: number
  content: string
}

/**
 * The number from the row is set last, so it wins over any `version_no` that the stored JSON may
 * carry.
 */
const answerOf = ({ version_no, content }: LayoutRow): PageConfig => ({ ...(JSON.parse(content) as PageConfig), version_no })

/**
 * Several versions of a page may be published at once, and the highest number counts. Publishing
 * version 2 is therefore enough to replace version 1, and withdrawing it brings version 1 back.
 * `UNIQUE (page, version_no)` rules out a tie.
 */
const publishedLayout = (db: Database, page: string) =>
  db.one<LayoutRow>('SELECT version_no, content FROM page_layout WHERE page = :page AND is_published = 1 ORDER BY version_no DESC', {
    page,
  }) ?? refuse(REFUSED.notThere, '页面配置不存在')

export default defineFamily({
  tables: `
    CREATE TABLE page_layout (
      id INTEGER PRIMARY KEY, page TEXT NOT NULL, version_no INTEGER NOT NULL, is_published INTEGER NOT NULL,
      preview_token TEXT, content TEXT NOT NULL, UNIQUE (page, version_no));
    CREATE TABLE page_event (id INTEGER PRIMARY KEY, member_id INTEGER, event TEXT NOT NULL, created_at INTEGER NOT NULL);
    CREATE INDEX page_event_age ON page_event (created_at);
    CREATE INDEX page_event_sender ON page_event (member_id, id)`,
  catalogues: ['page_layout'],
  personal: { page_event: { member_id: null } },
  // Gives each page in `LAYOUTS` a published version 1, so a page that is missing there is refused
  // until a version of it is published. These rows have no preview token, and in SQL nothing
  // equals NULL, so no draft link opens them.
  firstData: () => ({
    page_layout: Object.entries(LAYOUTS).map(([page, codes]) => ({ page, version_no: 1, is_published: 1, content: layoutOf(codes) })),
  }),
  routes: {
    'GET /page-config/:page': ({ db, input }) => answerOf(publishedLayout(db, input.text('page'))),
    'GET /page-config/:page/version': ({ db, input }) => ({ version_no: publishedLayout(db, input.text('page')).version_no }),
    'GET /page-config/:page/draft-preview': ({ db, input }) => {
      const values = { page: input.text('page'), id: input.id('version_id'), token: input.text('token') }
      // Page, id and token must all fit the same row. Whichever of them is wrong, the answer is
      // the same refusal, which doesn't tell whether such a draft exists.
      const draft = db.one<LayoutRow>(
        'SELECT version_no, content FROM page_layout WHERE page = :page AND id = :id AND preview_token = :token',
        values,
      )
      return draft ? answerOf(draft) : refuse(REFUSED.barred, '预览链接已过期')
    },
    'POST /page-config/event': ({ db, visitorId, body, now }) => {
      const event = JSON.stringify(body)
      // What is turned down here is dropped without a refusal, so the sender gets the same empty
      // answer either way.
      if (!isShort(event, visitorId)) return
      db.insert('page_event', { member_id: visitorId, event, created_at: now })
      forgetOldReports(db, 'page_event', visitorId, now)
    },
  },
})
