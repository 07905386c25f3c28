/** One search over products, tasks, brands, coupons, activities and the app's own centres, and what to search for. */
import type { searchApi, SearchCenter } from '@/api/modules/search'
import { sayTo } from '../../answer-language'
import { brandById, isRun } from '../../brands/brands'
import { findBrands } from '../../merchants/find-brands'
import { termsOf } from '../../coupons/coupon-record'
import { claimedCount, OPEN_COUPONS, type Coupon } from '../../coupons/coupons'
import { answers, defineFamily, pageFrom, type Call } from '../../family'
import { Input } from '../../input'
import { findProducts, wordsThatFind } from '../find-products'
import { statusText, type Activity } from '../../sales/activities'
import { findTasks } from '../../tasks/find-tasks'
import { hasWord } from '../../shared/find-words'
import { spanText } from '../../time'

const CENTERS: SearchCenter[] = [
  { id: 1, name: '任务中心', desc: '所有任务和待领的奖励', icon: 'list', path: '/pages/task/center' },
  { id: 2, name: '签到中心', desc: '每天来一次，得一枚蛋', icon: 'calendar', path: '/pages/ai/signin/index' },
  { id: 3, name: '会员中心', desc: '等级、成长值和会员权益', icon: 'medal', path: '/pages/user-extra/member/index' },
  { id: 4, name: '客服中心', desc: '有问题，找人聊聊', icon: 'headphones', path: '/pages/user/customer-service/index' },
  { id: 5, name: '帮助中心', desc: '常见问题的答案', icon: 'help', path: '/pages/user/help' },
  { id: 6, name: '安全中心', desc: '密码、手机号和登录设备', icon: 'locked', path: '/pages/user/security' },
]

/** Fewer searches than these may be one member's own words. */
const PUBLIC_FROM = 5
const LONGEST_WORD = 12
/** The square can't be searched for less. */
const SHORTEST_WORD = 2
const SAMPLE_WORDS = ['咖啡', '龙井', '早餐', '绿植', '书店', '电影', '花茶', '帆布袋']

const findCenters = (keyword: string) => CENTERS.filter(({ name, desc }) => hasWord(keyword, name, desc))

function searchProducts(call: Call) {
  const { db, input } = call
  const found = findProducts(call)
  const keyword = input.text('keyword', '')
  if (found.total && keyword && keyword.length <= LONGEST_WORD && input.page().page === 1)
    db.run('INSERT INTO search_word VALUES (:keyword, 1) ON CONFLICT (word) DO UPDATE SET searches = searches + 1', { keyword })
  return { ...found, list: found.list.map((record) => ({ ...record, type: 'product', kind_text: '' })) }
}

function searchTasks({ db, query, visitorId, now, headers }: Call) {
  // There, the type is that of the task.
  const found = findTasks({ db, visitorId, now, headers, input: new Input([{ ...query, type: undefined }]) })
  return { ...found, list: found.list.map((record) => ({ ...record, type: 'task', brand: record.brand_name, desc: record.description })) }
}

/** Those that somebody can still claim. */
const findCoupons = ({ db }: Call, keyword: string) =>
  db
    .all<Coupon>(`SELECT c.* FROM ${OPEN_COUPONS} c JOIN brand b ON b.id = c.brand_id WHERE ${isRun('b')} ORDER BY c.id`)
    .map((coupon) => ({ coupon, brand: brandById(db, coupon.brand_id).name }))
    .filter(({ coupon, brand }) => hasWord(keyword, coupon.name, coupon.description, brand) && claimedCount(db, coupon.id) < coupon.total)
    .map(({ coupon, brand }) => ({ type: 'coupon', id: coupon.id, title: coupon.name, desc: termsOf(coupon), brand }))

const findActivities = ({ db, now }: Call, keyword: string) =>
  db
    .all<Activity>('SELECT * FROM activity WHERE ends_at > :now ORDER BY starts_at, id', { now })
    .filter(({ title, description, place, category }) => hasWord(keyword, title, description, place, category))
    .map((activity) => {
      const { id, title, cover, starts_at, ends_at } = activity
      return { type: 'activity', id, title, cover_image: cover, desc: statusText(activity, now), time_text: spanText(starts_at, ends_at) }
    })

export default defineFamily({
  tables: 'CREATE TABLE search_word (word TEXT PRIMARY KEY, searches INTEGER NOT NULL)',
  firstData: () => ({ search_word: SAMPLE_WORDS.map((word, index) => ({ word, searches: 80 - index * 7 })) }),
  spoken: { '/search': 'list.name list.title list.desc' },
  routes: {
    'GET /search': answers<typeof searchApi.searchByType>((call) => {
      const { input } = call
      const keyword = input.text('keyword')
      switch (input.oneOf('type', ['product', 'task', 'brand', 'center', 'coupon', 'activity'], 'product')) {
        case 'task':
          return searchTasks(call)
        case 'brand':
          return findBrands(call)
        case 'center':
          return pageFrom(findCenters(keyword), input.page())
        case 'coupon':
          return pageFrom(findCoupons(call, keyword), input.page())
        case 'activity':
          return pageFrom(findActivities(call, keyword), input.page())
        default:
          return searchProducts(call)
      }
    }),

    'GET /search/hot-keywords': answers<typeof searchApi.getHotKeywords>((call) => {
      const words = call.db.all<{ word: string }>(
        'SELECT word FROM search_word WHERE searches >= :least AND LENGTH(word) >= :shortest ORDER BY searches DESC, word LIMIT 20',
        { least: PUBLIC_FROM, shortest: SHORTEST_WORD },
      )
      // What they found may have gone since.
      const list = wordsThatFind(
        call,
        words.map(({ word }) => word),
      )
      return { list: list.slice(0, 10) }
    }),

    /** Whole names that hold what was typed, products before tasks. */
    'GET /search/suggestions': answers<typeof searchApi.getSuggestions>((call) => {
      const keyword = call.input.text('keyword')
      // What was typed stays as it is: in English it would find less.
      const say = sayTo(call)
      const names = (type: string, found: { name: string }[]) =>
        found.slice(0, 4).map(({ name }) => ({ keyword: say(name), type, count: 1 }))
      const products = findProducts(call)
      const tasks = findTasks(call)
      return {
        list: [
          ...(products.total > 1 ? [{ keyword, type: 'product', count: products.total }] : []),
          ...(tasks.total > 1 ? [{ keyword, type: 'task', count: tasks.total }] : []),
          ...names('product', products.list),
          ...names(
            'task',
            tasks.list.map(({ title }) => ({ name: title })),
          ),
        ],
        brands: findBrands(call).list.slice(0, 3),
        centers: findCenters(keyword).slice(0, 3),
      }
    }),
  },
})
