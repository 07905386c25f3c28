/** What can be tried before it is exchanged. The server's records name the same facts in several ways. */
import type { TrialCategoryRecord, TrialRecord } from '@/api/modules/trial'
import {
  figureIn,
  filledIn,
  isPlainObject,
  isYes,
  numberIn,
  numberOf,
  presentIn,
  recordOf,
  textIn,
  textOf,
  type Foreign,
} from '@/utils/fields'
import { resolveImageUrl, siteRoot } from '@/utils/server-address'

export interface Trial {
  /** An online trial and a device's sample may have the same id. */
  key: string
  id: string
  type: 'online' | 'device'
  source: string
  sourceLabel: string
  deviceId: string
  name: string
  brand: string
  /** Complete, or empty. */
  image: string
  tags: string[]
  /** In yuan and gold eggs. */
  cash: number
  points: number
  worth: number
  reward: number
  shipping: number
  /** Nothing where nobody counts. */
  applied?: number
  /** The same as charts count it. */
  ranked?: number
  /** How long one may try it; 0 when nobody says. */
  days: number
  left: number
  /** Nobody says how many are left of some. */
  isFull: boolean
  badge: '' | 'recommend' | 'hot' | 'new'
  /** Also where another badge comes first. */
  isHot: boolean
  isOpen: boolean
  /** As it came. */
  record: Foreign<TrialRecord>
}

/** Whether one may apply: brands say so themselves or are open at 1 and 2, everything else is open at 4. */
export function isTrialOpen(record: Foreign<TrialRecord>): boolean {
  const status = presentIn(record, 'status')
  if (record.source !== 'brand') return status === undefined || Number(status) === 4
  const isAvailable = presentIn(record, 'is_available')
  return isAvailable === undefined ? status === undefined || [1, 2].includes(Number(status)) : isYes(isAvailable)
}

const BADGES = [
  ['recommend', 'is_recommend'],
  ['hot', 'is_hot', 'isHot'],
  ['new', 'is_new', 'isNew'],
] as const

/** A price is one number, the cash part, or a record of both parts. */
const partOf = (price: unknown, part: 'cash' | 'points') => (isPlainObject(price) ? price[part] : part === 'cash' ? price : undefined)

const LEFT = ['available_stock', 'remaining_stock', 'stock', 'total_stock'] as const

/** A stock is one number, or a record of what is left and of all. */
const leftIn = (stock: unknown) => (isPlainObject(stock) ? stock.remaining : stock) ?? undefined

export function readTrial(record: Foreign<TrialRecord>): Trial {
  const id = textIn(record, 'id', 'goods_id', 'product_id')
  const type = record.type === 'device' ? 'device' : 'online'
  const placesLeft = LEFT.map((name) => leftIn(record[name])).find((value) => value !== undefined)
  return {
    key: `${type}-${id}`,
    id,
    type,
    source: textOf(record.source),
    sourceLabel: textOf(record.source_label),
    deviceId: textOf(record.device_id),
    name: textIn(record, 'name', 'title'),
    brand: textIn(record, 'brand_name', 'merchant_name', 'brand') || textIn(recordOf(record.merchant), 'name'),
    image: normalizeTrialImageUrl(filledIn(record, 'image', 'product_image')),
    tags: (Array.isArray(record.tags) ? record.tags : []).map((tag) => textOf(tag)).filter(Boolean),
    cash: numberOf(
      ...[record.cash_price, record.trial_price_cash, partOf(record.trial_price, 'cash')],
      ...[record.cash_cost, partOf(record.price, 'cash')],
    ),
    points: numberOf(
      ...[record.points_price, record.trial_price_points, record.integral_price, partOf(record.trial_price, 'points')],
      ...[record.integral_cost, record.integral, record.points, partOf(record.price, 'points')],
    ),
    worth: numberIn(record, 'original_price', 'market_price'),
    reward: numberIn(record, 'reward_integral'),
    shipping: numberIn(record, 'shipping_fee'),
    applied: figureIn(record, 'applied_count', 'apply_count', 'received_count'),
    ranked: figureIn(record, 'apply_count', 'applied_count', 'received_count'),
    days: numberIn(record, 'trial_days', 'days'),
    left: numberOf(placesLeft),
    isFull: placesLeft !== undefined && numberOf(placesLeft) <= 0,
    badge: BADGES.find(([, ...names]) => names.some((name) => isYes(record[name])))?.[0] ?? '',
    isHot: isYes(record.is_hot) || isYes(record.isHot),
    isOpen: isTrialOpen(record),
    record,
  }
}

/** The page that tells more of a trial. */
export function buildTrialRoute(trial?: { id?: unknown; type?: unknown; device_id?: unknown; source?: unknown } | null): string {
  if (!trial?.id) return '/pages/trial/index'
  const kind = trial.type === 'device' ? 'device' : 'online'
  const [name, value] = kind === 'device' ? ['device_id', trial.device_id] : ['source', trial.source]
  return `/pages/trial/${kind}/detail?id=${encodeURIComponent(textOf(trial.id))}${value ? `&${name}=${encodeURIComponent(textOf(value))}` : ''}`
}

/** Vending machines keep their pictures on a server of their own, which the application server passes on. */
const deviceHost = import.meta.env.VITE_DEVICE_IMAGE_HOST?.trim().toLowerCase()

/** Several pictures may come as one text, parted by two bars: the first one is meant. */
export function normalizeTrialImageUrl(address: unknown): string {
  const text = textOf(...textOf(address).split('||'))
  const [, host = '', path = ''] = /^https?:\/\/([^/]+)\/upload\/(.*)$/i.exec(text) ?? []
  return deviceHost && host.toLowerCase() === deviceHost ? `${siteRoot.replace(/^http:/, 'https:')}/kelpimg/${path}` : resolveImageUrl(text)
}

const GRADIENTS = [
  ['#4B3FE3', '#7864FF'],
  ['#EDAA45', '#FF6B45'],
  ['#15A877', '#5FC000'],
  ['#00B6F5', '#64B4FF'],
  ['#B655FC', '#FF8080'],
]

/** Behind the first letter of what has no picture: always the same colours for one name. */
export function placeholderGradient(name?: string): string {
  let hash = 0
  for (let index = 0; index < (name?.length ?? 0); index++) hash = (Math.imul(31, hash) + name!.charCodeAt(index)) >>> 0
  const [from, to] = GRADIENTS[hash % GRADIENTS.length]!
  return `linear-gradient(135deg, ${from}, ${to})`
}

export const readTrialCategory = (record: Foreign<TrialCategoryRecord>) => ({
  id: numberIn(record, 'id', 'category_id'),
  name: textIn(record, 'name', 'category_name'),
  /** How many things it has; undefined where nobody counts them. */
  count: figureIn(record, 'product_count', 'count'),
  isOfDevices: record.type === 'device',
})
export type TrialCategory = ReturnType<typeof readTrialCategory>
