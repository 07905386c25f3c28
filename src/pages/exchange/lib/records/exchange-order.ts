/** An exchange order in the member's list. */
import type { OrderRecord } from '@/api/modules/order'
import { toOrder } from '@/subjects/orders/order'
import { figureIn, numberOf } from '@/utils/fields'

export interface ExchangeOrder extends Omit<OrderRecord, 'kind' | 'is_benefit'> {
  merchant_id?: number
  orderNo?: string
  name?: string
  icon?: string
  image?: string
  sku_name?: string
  product_spec?: string
  spec?: string
  points?: number
  price?: number
  cash?: number
  date?: string
  verify_code?: string
  verify_status?: number
  kind?: string
  is_benefit?: unknown
}

/**
 * The position is the status number: 0 is pending, 6 refunded. actionsOf relies on this order.
 */
const NAMES = ['pending', 'paid', 'shipped', 'completed', 'cancelled', 'refunding', 'refunded']

/**
 * Words that a status may come as, by tab. "shipping" has a place here but not in NAMES, so such
 * an order stands under tab 2 and offers only its details.
 */
const WORDS: Record<number, string[]> = { 0: ['pending'], 1: ['paid'], 2: ['shipped', 'shipping'], 3: ['completed'], 5: ['refunding'] }
export const RECORD_TABS = ['all', 0, 1, 2, 3, 5] as const
export type RecordTab = (typeof RECORD_TABS)[number]
/** What has a code waits for its owner, like a parcel on its way; some servers send it with what is to be shipped. */
export function isUnder({ status, verify_code }: Pick<ExchangeOrder, 'status' | 'verify_code'>, tab: RecordTab): boolean {
  const place = Number(status)
  // "all" has to be tested first, as WORDS has no entry for it. A status word becomes NaN as a
  // number, equals no tab and is left to the last test.
  return (
    tab === 'all' ||
    place === tab ||
    (tab === 5 && place === 6) ||
    (tab === 2 && place === 1 && !!verify_code) ||
    WORDS[tab]!.includes(String(status))
  )
}

export const isMerchantOrder = ({ merchant_id }: ExchangeOrder) => Number(merchant_id) > 0
/**
 * A code counts as open until verify_status is 1, so one without that field is open too.
 */
export const hasOpenCode = ({ verify_code, verify_status }: ExchangeOrder) => !!verify_code && Number(verify_status) !== 1
export const isBenefitLike = ({ kind, is_benefit, verify_code }: ExchangeOrder) =>
  kind === 'benefit' || Number(is_benefit) === 1 || !!verify_code

/** Different things that were ordered at once, each with a code of its own. */
export const isMixed = ({ products = [] }: ExchangeOrder) => products.length > 1

/**
 * Takes the first number that is not empty; the id is the last resort.
 */
export const numberOfOrder = ({ order_no, orderNo, id }: ExchangeOrder) => String(order_no || orderNo || id)
export const titleOf = (order: ExchangeOrder) => order.product_name || order.name || toOrder(order).product_name
/** Without any price nobody knows that it was free. */
export const isPriced = (order: ExchangeOrder) => figureIn(order, 'integral_amount', 'points', 'price', 'cash_amount', 'cash') !== undefined
export const unitPoints = ({ integral_amount, points, price }: ExchangeOrder) => numberOf(integral_amount, points, price)

/**
 * The first row with a fitting word wins, so order matters: 会员咖啡卡 gets "cart" because 咖啡 stands
 * above 卡.
 */
const ICONS: [words: string[], icon: string][] = [
  [['券'], 'wallet'],
  [['礼盒', '套装'], 'gift'],
  [['耳机', '数码'], 'headphones'],
  [['咖啡', '饮'], 'cart'],
  [['卡', 'VIP', '会员'], 'vip'],
  [['试用', '小样'], 'flag'],
  [['电影', '票'], 'videocam'],
  [['精华', '护肤', '美妆'], 'star'],
  [['菜', '餐', '食'], 'shop'],
]
export const guessProductIcon = (order: ExchangeOrder) =>
  order.icon || (ICONS.find(([words]) => words.some((word) => titleOf(order).includes(word)))?.[1] ?? 'gift')

export type RecordAction =
  | 'payNow'
  | 'urgeShip'
  | 'cancelOrder'
  | 'confirmReceive'
  | 'viewLogistics'
  | 'goCardWallet'
  | 'copyCode'
  | 'reExchange'
  | 'writeReview'
  | 'viewAfterSale'
  | 'viewDetail'

/**
 * Brings the status to one word, then keeps the actions whose condition holds. Rows stand in the
 * order in which the actions are returned, so moving one changes the result.
 */
export function actionsOf(order: ExchangeOrder): RecordAction[] {
  // Status 1 or "1" becomes "paid". A word such as "shipped" parses to NaN, finds no name and is
  // used as it is.
  const word = NAMES[parseInt(String(order.status))] ?? order.status
  // An unpaid order may carry a code already, but it is not offered before payment.
  const hasCode = hasOpenCode(order) && word !== 'pending'
  // A paid order with an open code gives cancelOrder, goCardWallet, copyCode and viewDetail. Once
  // the code is used, the middle two go, and urgeShip stays away because the code is still there.
  // Only an explicit false in can_review withholds the review; a missing one does not.
  const rules: [RecordAction, boolean][] = [
    ['payNow', word === 'pending'],
    ['urgeShip', word === 'paid' && !order.verify_code],
    ['cancelOrder', word === 'paid' && !order.kept_text],
    ['confirmReceive', word === 'shipped' && !isMerchantOrder(order)],
    ['viewLogistics', word === 'shipped'],
    ['goCardWallet', hasCode],
    ['copyCode', hasCode],
    ['reExchange', word === 'completed'],
    ['writeReview', word === 'completed' && !isBenefitLike(order) && order.can_review !== false],
    ['viewAfterSale', !!order.after_sale_id && !order.can_return],
    ['viewDetail', true],
  ]
  return rules.filter(([, isOffered]) => isOffered).map(([action]) => action)
}
