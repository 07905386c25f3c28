/** Which parts each tab page shows, and in which order. */
import { defineFamily, refuse, type Call } from '../family'

/**
 * Serves a fixed layout for each page, the version of that layout, and a place to record page
 * events. The order of the codes matters, because each index is sent as sort_order. A page with an
 * empty list is known and answers with no modules, while a name that isn't listed gets a 404.
 */
const PAGES: Record<string, string[]> = {
  home: ['home_activities', 'newbie_task', 'hot_task', 'high_reward_task', 'home_games', 'rank_points', 'rank_game', 'trial_online', 'trial_device', 'exchange_products'],
  task: ['task_earnings_header', 'task_sprint_card', 'task_task_list'],
  exchange: ['exchange_wallet_card', 'exchange_daren_picks', 'exchange_product_grid'],
  community: ['community_topic_feed', 'community_ugc_feed'],
  user: ['user_quick_entry'],
  game_center: [],
}
/** Raised with every change above: apps keep a configuration until it grows. */
const VERSION = 1

/**
 * Object.hasOwn keeps inherited names such as constructor from passing as pages.
 */
const modulesOf = ({ params }: Call) => Object.hasOwn(PAGES, params.page!) ? PAGES[params.page!]! : refuse(404, '页面配置不存在')

/**
 * The version route calls modulesOf just for its refusal: an empty array is truthy, so game_center
 * gets its version too.
 */
export default defineFamily({
  tables: 'CREATE TABLE page_event (id INTEGER PRIMARY KEY, member_id INTEGER, event TEXT NOT NULL, created_at INTEGER NOT NULL)',
  routes: {
    'GET /page-config/:page': (call) => ({
      modules: modulesOf(call).map((module_code, sort_order) => ({ module_code, enabled: true, sort_order, title: '', config: {}, items: [] })),
      version_no: VERSION,
      theme: {},
      theme_scope: '',
    }),
    'GET /page-config/:page/version': (call) => modulesOf(call) && { version_no: VERSION },
    'POST /page-config/event': ({ db, visitorId, body, now }) => void db.insert('page_event', { member_id: visitorId, event: JSON.stringify(body).slice(0, 2000), created_at: now }),
  },
})
