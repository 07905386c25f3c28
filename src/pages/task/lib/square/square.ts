/** What the task square shows of tasks, goods and news. Servers name one thing in several ways. */
import type { ProductRecord } from '@/api/modules/exchange'
import type { SquareDynamicItem } from '@/api/modules/square'
import type { TaskRecord } from '@/api/modules/task'
import { getMemberLevelContext } from '@/composables/useLevelPrice'
import { filledIn, hasOwn, isPlainObject, numberIn, numberOf, textIn, toldIn, type Foreign, wordOf } from '@/utils/fields'
import { t, textsOf, type TextKey } from '@/utils/i18n'
import { computeLevelPrice } from '@/subjects/eggs/level-price'
import { yuanText } from '@/utils/money'
import { pageIdOf, productOf } from '@/subjects/products/product'
import { benefitKindOf } from '@/subjects/sales/benefit-kind'
import { resolveImageUrl } from '@/utils/server-address'
import { APP_ICON } from '@/subjects/share/brand'
import { taskOf } from '@/subjects/tasks/task'
import { isAdTask } from '@/subjects/tasks/task-kinds'
import type { Ground } from '@/utils/thing-pictures'

const say = textsOf('squarePlazaPage')

export interface Visual {
  icon: string
  tag: string
  ground: Ground
}

const isPresent = (value: unknown) => value !== undefined && value !== null

/** Two sources may number their tasks alike. */
export const squareTaskKey = (task: Foreign<TaskRecord>) =>
  `task-${filledIn(task, 'source', 'task_source') ?? 'i'}-${filledIn(task, 'unified_id', 'id', 'record_id') ?? 0}`

const isPlatformTask = (task: Foreign<TaskRecord>) => task.source === 'platform' || !Number(task.merchant_id || task.brand_id || 0)

const TASK_VISUALS: [words: string[], icon: string, tag: TextKey, ground: Ground][] = [
  [['game'], 'fire', 'taskSquarePage.typeGame', 'plum'],
  [['trial'], 'gift', 'taskSquarePage.typeTrial', 'clay'],
  [['survey'], 'compose', 'taskSquarePage.typeSurvey', 'moss'],
  [['platform'], 'flag', 'taskSquarePage.typePlatform', 'sky'],
  [['brand', 'merchant', 'shop'], 'shop', 'taskSquarePage.typeBrand', 'pond'],
  [[''], 'list', 'taskSquarePage.typeTask', 'sand'],
]

export function taskFallbackVisual(task: Foreign<TaskRecord>): Visual {
  const type = textIn(task, 'type', 'task_type').toLowerCase()
  const [, icon, tag, ground] = TASK_VISUALS.find(([words]) => words.some((word) => type.includes(word)))!
  return { icon, tag: t(tag), ground }
}

const TYPE_LABELS: Record<string, TextKey> = {
  brand: 'taskSquarePage.typeBrand',
  platform: 'taskSquarePage.typePlatform',
  game: 'taskSquarePage.typeGame',
  trial: 'taskSquarePage.typeTrial',
  survey: 'taskSquarePage.typeSurvey',
}

export function squareTaskCard(record: Foreign<TaskRecord>) {
  const task = taskOf(record)
  const isPlatform = isPlatformTask(record)
  const type = wordOf(record.type, task.task_type)
  return {
    key: squareTaskKey(record),
    image: task.image ? resolveImageUrl(task.image) : isPlatform ? APP_ICON : resolveImageUrl(task.brand_logo),
    /** Icons are shown whole, photos fill the frame. */
    whole: !task.image && isPlatform,
    visual: taskFallbackVisual(record),
    brand: task.brand_name,
    /** Only where it says more than that it is a task. */
    type: hasOwn(TYPE_LABELS, type) ? t(TYPE_LABELS[type]!) : '',
    /** For who has neither. */
    from: t(isPlatform ? 'taskSquarePage.typePlatform' : 'taskSquarePage.typeBrand'),
    title: task.title || say('taskFallback'),
    text: task.description || t('taskSquarePage.descFallback'),
    /** A 0 counts: no price stands in for it. */
    reward: numberIn(
      record,
      'points',
      'points_reward',
      'reward_integral',
      'integral_reward',
      'reward_amount',
      'integral',
      'integral_price',
      'price',
      'reward',
    ),
    inAdCoins: isAdTask(task),
    participants: task.participants,
    url: squareTaskUrl(record),
  }
}

export function squareTaskUrl(task: Foreign<TaskRecord>): string {
  const target = Math.max(0, numberOf(task.unified_id)) || (isPlatformTask(task) ? numberOf(task.id) : 0)
  if (target > 0) return `/pages/task/detail?id=${target}`
  return task.id ? `/pages/square/task-detail?id=${encodeURIComponent(String(task.id))}` : ''
}

const PRODUCT_VISUALS: [words: RegExp, icon: string, tag: TextKey, ground: Ground][] = [
  [/券|次卡|会员卡|代金券|礼包/, 'vip', 'squarePlazaPage.thingCard', 'sand'],
  [/护肤|面膜|化妆|美妆|洗护|香氛/, 'heart-filled', 'squarePlazaPage.thingCare', 'plum'],
  [/餐|饮|甜品|咖啡|奶茶|蛋糕|烘焙|套餐/, 'gift', 'squarePlazaPage.thingFood', 'clay'],
  [/课|培训|服务|体验|护理|咨询/, 'staff', 'squarePlazaPage.thingService', 'sky'],
  [/耳机|蓝牙|数码|智能|电子|手机|充电|杯|刀|厨房|家居/, 'cart', 'squarePlazaPage.thingGoods', 'pond'],
  [/(?:)/, 'gift-filled', 'squarePlazaPage.thingNice', 'moss'],
]

export function productFallbackVisual(product: Foreign<ProductRecord>): Visual {
  const [, icon, tag, ground] = PRODUCT_VISUALS.find(([words]) => words.test(textIn(product, 'name', 'title')))!
  return { icon, tag: t(tag), ground }
}

/** Vouchers and the like have a shelf of their own. */
export function isBenefitLike(product: Foreign<ProductRecord>): boolean {
  if (['benefit', 'digital', 'coupon'].includes(String(product.kind))) return true
  return isPresent(product.is_benefit) ? Number(product.is_benefit) > 0 : Number(product.product_type) > 0
}

function isBenefit({ kind, product_type, is_benefit }: Foreign<ProductRecord>): boolean {
  if (['digital', 'benefit', 'coupon', 'product'].includes(String(kind))) return kind === 'digital' || kind === 'benefit'
  const type = product_type === undefined ? Number.NaN : Number(product_type)
  return Number.isNaN(type) ? Number(is_benefit) > 0 : type > 0
}

function priceLine(record: Foreign<ProductRecord>, points: number, cash: number): string {
  if (record.kind === 'coupon' || record.kind === 'digital')
    return `${record.description || (record.kind === 'coupon' ? say('coupon') : say('benefit'))}${Number(record.stock) > 0 ? say('stockLeft', { n: record.stock }) : ''}`
  return [(points || !cash) && say('pointsValue', { n: points }), cash && yuanText(cash)].filter(Boolean).join(' + ')
}

/** What a brand gives in its shops is taken on the brand's own page; its coupons are not those of the coupon centre. */
function productUrl({ id, kind, merchant_id, merchant_product_id }: Foreign<ProductRecord>, source: string): string {
  if (kind === 'coupon') return `/pages/exchange/coupon/detail?id=${id}&source=brand&merchant_id=${numberOf(merchant_id)}`
  return kind === 'digital'
    ? `/pages/venue/brand/benefit?brand_id=${numberOf(merchant_id)}&tab=available`
    : `/pages/exchange/detail?id=${pageIdOf({ id, source, merchant_product_id })}&source=${source}`
}

/** A product or a benefit as a card. */
export function squareProduct(entry: Foreign<ProductRecord>) {
  const record = { ...entry, kind: benefitKindOf(entry) }
  const source = textIn(record, 'source') || (isPresent(record.integral_price) ? 'merchant' : 'integral')
  const { points, cash, hasLevelPrice } = computeLevelPrice(record, {
    ...getMemberLevelContext(),
    points: numberIn(record, 'points', 'integral_price', 'integral'),
  })
  const id = numberOf(record.id)
  return {
    key: `${source}-${id}`,
    id,
    source,
    name: textIn(record, 'name', 'title'),
    image: resolveImageUrl(productOf(record).image),
    points,
    cash,
    hasLevelPrice,
    isHot: Number(record.is_hot) === 1,
    /** A 0 counts: nothing else stands in for it. */
    sales: toldIn(record, 'sales') ?? productOf(record).sold,
    tag: textIn(record, 'kind_tag') || t(isBenefit(record) ? 'exchangePage.kindTagBenefit' : 'exchangePage.kindTagProduct'),
    line: priceLine(record, points, cash),
    visual: productFallbackVisual(record),
    url: productUrl(record, source),
  }
}

export function buildFeedSentence(entry: Foreign<SquareDynamicItem>): string {
  const target = textIn(entry, 'target', 'title', 'name')
  const action = textIn(entry, 'action')
  const nameIn = (value: unknown, field: string) => (isPlainObject(value) ? String(value[field] || '') : '')
  const tell = (who: string) => say('sentence', { who, action, what: target && say('quoted', { name: target }) }).trim()
  const brand = nameIn(entry.brand, 'name')
  switch (entry.type) {
    case 'exchange':
    case 'daren_share':
      return tell(nameIn(entry.user, 'nickname') || say('someone'))
    case 'brand_event':
    case 'community_topic':
      return tell(brand || say('brandSome'))
    default:
      return [brand, action, target].filter(Boolean).join(' ')
  }
}
