/** What a search shows before anything is typed: words, tasks and products that many like. */
import { bodyOf, extractList } from '@/api/helpers'
import type { ProductRecord } from '@/api/modules/exchange'
import { homeApi, type HomeQuery } from '@/api/modules/home'
import { searchApi } from '@/api/modules/search'
import type { TaskRecord } from '@/api/modules/task'
import { isPlainObject, numberIn, textIn, type Foreign } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { productOf } from '@/subjects/products/product'
import { resolveImageUrl } from '@/utils/server-address'
import './texts'

/**
 * The bare import of './texts' registers the words that are looked up here.
 */
const say = textsOf('exchangeSearchPage')

/**
 * `record` is the server's row as it came, next to the texts made from it.
 */
export interface HotTask {
  id: number
  title: string
  brand: string
  reward: number
  rewardText: string
  record: Foreign<TaskRecord>
}

/**
 * Eggs go before money: a task with 20 eggs and 5 yuan names only the eggs. With no eggs and 1.5
 * yuan it says "¥1.50", and with neither it invites to do the task.
 */
export function normalizeHotTask(record: Foreign<TaskRecord>): HotTask {
  const [reward, cash] = [numberIn(record, 'reward_integral'), numberIn(record, 'reward_cash')]
  return {
    id: record.id as number,
    title: textIn(record, 'title') || say('typeTask'),
    brand: textIn(record, 'brand_name') || say('platformTask'),
    reward,
    rewardText:
      reward > 0 ? say('rewardPointsShort', { n: reward }) : cash > 0 ? say('rewardCashShort', { n: cash.toFixed(2) }) : say('doTask'),
    record,
  }
}

export interface HotProduct {
  id: number
  name: string
  image: string
  source: string
  points: number
  cash: number
  sales: number
  record: Foreign<ProductRecord>
}

/**
 * The points are read here from the record and set after `facts`, so they replace points that
 * `productOf` may have found. `sold` is renamed to `sales`.
 */
export function normalizeHotProduct(record: Foreign<ProductRecord>): HotProduct {
  const { name, image, sold, ...facts } = productOf(record)
  const points = numberIn(record, 'integral', 'integral_price', 'points', 'points_price')
  return { ...facts, name: name || say('typeProduct'), image: resolveImageUrl(image), points, sales: sold, record }
}

/**
 * Both the number asked for and the most that is kept.
 */
const COUNT = 5

/** One of these lists that fails is not there, and the others are. */
export async function loadHot<Row>(load: (query: HomeQuery) => Promise<unknown>, read: (record: object) => Row, more: HomeQuery = {}) {
  // `more` comes last, so a limit in it replaces the usual one in the request, but the result is
  // still cut to five. Rows that are no objects are dropped before the cut and take no place from
  // good ones.
  const answer = await load({ limit: COUNT, ...more }).catch(() => undefined)
  return extractList(answer).filter(isPlainObject).slice(0, COUNT).map(read)
}
export const loadHotTasks = () => loadHot(homeApi.getHomeHotTasks, normalizeHotTask)
export const loadHotProducts = (place?: HomeQuery) => loadHot(homeApi.getHotExchangeProducts, normalizeHotProduct, place)

/**
 * An empty `list` still goes before `keywords`, as only null or undefined passes on to the second.
 * A failed call, or an answer that is no array, gives no words. Entries that aren't strings are
 * dropped, and the number of words isn't limited here.
 */
export async function loadHotKeywords(): Promise<string[]> {
  const { list, keywords } = bodyOf(await searchApi.getHotKeywords().catch(() => undefined))
  const words = list ?? keywords
  return Array.isArray(words) ? words.filter((word): word is string => typeof word === 'string') : []
}
