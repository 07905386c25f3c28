/**
 * Things that people show each other in a conversation. A message keeps what kind of thing it is and its number; name,
 * picture and price are read from the thing's own rows, for whoever looks, so that nobody can make them up.
 */
import type { ChatCard } from '@/api/modules/private-chat'
import { refuse, type Database } from '../family'
import { yuan } from '../../src/utils/money'
import { timeText } from '../time'
import type { Activity } from '../sales/activities'
import { brandActivities } from '../brands/brand-activities'
import { TYPES, worthOf } from '../coupons/coupon-record'
import type { HeldCoupon } from '../coupons/coupon-use'
import type { Coupon } from '../coupons/coupons'
import { FOR_EVERYBODY } from '../creators/creator-tasks'
import { orderRecord } from '../orders/order-record'
import type { Order } from '../orders/orders'
import { buyerOf } from '../products/product-record'
import { IN_MALL, priceFor, type Product } from '../products/products'
import type { Task } from '../tasks/tasks'
import { listedRecord, listedTrials } from '../trials/trial-applications'
import { LISTED } from '../orders/whole-orders'

/** Who shows it, to whom, and where. */
export interface Showing {
  senderId: number
  viewerId: number
  /** 0 between two members. */
  brandId: number
  /** In the name of the brand: its own coupons, not those that the sender holds. */
  asBrand: boolean
  now: number
}
/** What a message keeps. */
export interface CardName {
  id: number
  /** Of an activity: brands have several kinds, each with numbers of its own. */
  activity_type?: string
}

interface Kind {
  read: (db: Database, name: CardName, showing: Showing) => Omit<ChatCard, 'id'> | undefined
  /** What the sender can choose from. */
  own: (db: Database, showing: Showing) => CardName[]
}

const MOST = 50

const ACTIVITY_PAGES: Record<string, string> = {
  activity: '/pages/activity/detail?id=',
  trial: '/pages/trial/online/detail?source=brand&id=',
  group_buy: '/pages/marketing/group-buy/detail?id=',
  seckill: '/pages/marketing/seckill/detail?id=',
  flash: '/pages/flash-shop/detail?id=',
}

const product: Kind = {
  read(db, { id }, { viewerId }) {
    const found = db.one<Product>('SELECT * FROM product WHERE id = :id AND on_shelf', { id })
    if (!found) return undefined
    const { points, cash } = priceFor(found, buyerOf(db, viewerId).level)
    const price = { integral: points, cash_price: String(yuan(cash)) }
    return { product_id: id, name: found.name, image: found.image, ...price, url: `/pages/exchange/detail?id=${id}` }
  },
  own: (db, { brandId }) =>
    db.all(`SELECT id FROM product WHERE brand_id = :brandId AND ${IN_MALL} ORDER BY sales DESC, id LIMIT ${MOST}`, { brandId }),
}

const priceOf = (card: Omit<ChatCard, 'id'> | undefined) => card && { integral: card.integral, cash_price: card.cash_price }

const CARDS: Record<string, Kind> = {
  product,
  activity_goods: product,

  coupon: {
    read(db, { id }, { senderId, brandId, asBrand }) {
      const held = asBrand
        ? undefined
        : db.one<HeldCoupon>('SELECT * FROM held_coupon WHERE id = :id AND member_id = :senderId', { id, senderId })
      const coupon = db.one<Coupon>(`SELECT * FROM coupon WHERE id = :id${asBrand ? ' AND brand_id = :brandId' : ''}`, {
        id: asBrand ? id : (held?.coupon_id ?? 0),
        brandId,
      })
      if (!coupon) return undefined
      const { value } = worthOf(coupon)
      return {
        coupon_id: id,
        name: coupon.name,
        amount: yuan(coupon.value),
        min_amount: yuan(coupon.min_purchase),
        expire_time: held ? timeText(held.expires_at) : '',
        desc: coupon.type === 4 ? TYPES[4] : coupon.type === 2 ? `打 ${value} 折` : `减 ${value} 元`,
        // Whoever sees it can get one too.
        url: `/pages/exchange/coupon-detail?id=${coupon.id}`,
      }
    },
    own: (db, { senderId, brandId, asBrand, now }) =>
      asBrand
        ? db.all('SELECT id FROM coupon WHERE brand_id = :brandId ORDER BY id', { brandId })
        : db.all(
            `SELECT h.id FROM held_coupon h JOIN coupon c ON c.id = h.coupon_id WHERE h.member_id = :senderId AND h.used_at IS NULL
              AND h.expires_at > :now AND :brandId IN (0, c.brand_id) ORDER BY h.expires_at`,
            { senderId, brandId, now },
          ),
  },

  trial: {
    read(db, { id }, { senderId, now }) {
      const row = db.one<{ type: string; id: number }>(`SELECT * FROM (${listedTrials()}) WHERE id = :id`, { id, memberId: senderId })
      if (!row) return undefined
      const { product, status_text, type, good_id } = listedRecord(db, row, senderId, now)
      return {
        trial_id: id,
        name: product?.name ?? '',
        cover: product?.image ?? '',
        desc: status_text,
        url: type === 'online' ? ACTIVITY_PAGES.trial! + good_id : '',
      }
    },
    own: (db, { senderId }) => db.all(`SELECT id FROM (${listedTrials()}) ORDER BY created_at DESC LIMIT ${MOST}`, { memberId: senderId }),
  },

  activity: {
    read(db, { id, activity_type = 'activity' }, { brandId, now }) {
      // Those of the platform belong to no brand.
      const at = brandId || db.one<Activity>('SELECT * FROM activity WHERE id = :id', { id })?.brand_id
      const found = at !== undefined && brandActivities(db, at, now).find((entry) => entry.id === id && entry.type === activity_type)
      if (!found) return undefined
      const { title, image, type_name, time_text } = found
      const page = ACTIVITY_PAGES[activity_type]
      return {
        ...{ activity_id: id, activity_type, title, cover: image, type_label: type_name, desc: time_text },
        url: page ? page + id : '',
      }
    },
    own: (db, { brandId, now }) =>
      brandId
        ? brandActivities(db, brandId, now)
            .filter(({ status_key }) => status_key !== 'ended')
            .map(({ id, type }) => ({ id, activity_type: type }))
        : db.all(`SELECT id FROM activity WHERE ends_at > :now ORDER BY taken DESC LIMIT ${MOST}`, { now }),
  },

  task: {
    read(db, { id }) {
      const task = db.one<Task>(`SELECT * FROM task WHERE id = :id AND id ${FOR_EVERYBODY}`, { id })
      return task && { task_id: id, name: task.title, cover: task.cover, reward_points: task.reward, url: `/pages/task/detail?id=${id}` }
    },
    own: (db, { brandId, now }) =>
      db.all(
        `SELECT id FROM task WHERE id ${FOR_EVERYBODY} AND :brandId IN (0, brand_id) AND (ends_at = 0 OR ends_at > :now)
          ORDER BY tags LIKE '%hot%' DESC, id LIMIT ${MOST}`,
        { brandId, now },
      ),
  },

  exchange: {
    read(db, { id }, showing) {
      const { senderId, viewerId, brandId } = showing
      const order = db.one<Order>('SELECT * FROM purchase WHERE id = :id AND member_id = :senderId', { id, senderId })
      if (!order) return undefined
      const { product_id, product_name, product_image, integral_amount, cash_amount, order_no, status_text } = orderRecord(db, order)
      return {
        ...{ order_id: id, product_name, product_image, points: integral_amount, cash_price: String(cash_amount) },
        // A friend sees what it would cost them, the shop which order it is.
        ...(!brandId && viewerId !== senderId && priceOf(product.read(db, { id: product_id }, showing))),
        ...(brandId && { order_no, status: status_text, desc: order_no }),
        url: viewerId === senderId ? `/pages/trade/order/detail?id=${id}` : `/pages/exchange/detail?id=${product_id}`,
      }
    },
    own: (db, { senderId, brandId }) =>
      db.all(`SELECT id FROM purchase WHERE ${LISTED} AND :brandId IN (0, brand_id) ORDER BY id DESC LIMIT ${MOST}`, {
        memberId: senderId,
        brandId,
      }),
  },
}

export const isCardKind = (kind: string): boolean => Object.hasOwn(CARDS, kind)

/** A thing that is gone has its number left. */
export const readCard = (db: Database, kind: string, name: Partial<CardName>, showing: Showing): ChatCard => ({
  ...(name.id && CARDS[kind]!.read(db, { ...name, id: name.id }, showing)),
  id: name.id ?? 0,
})

const NUMBERS = ['id', 'product_id', 'coupon_id', 'trial_id', 'activity_id', 'task_id', 'order_id']

/** Takes only the name of the thing from what the app sent, and refuses what the sender can't see. */
export function cardNamed(db: Database, kind: string, sent: Record<string, unknown>, showing: Showing): CardName {
  const id = Number(NUMBERS.map((field) => sent[field]).find(Boolean))
  const name = { id, ...(typeof sent.activity_type === 'string' && { activity_type: sent.activity_type }) }
  if (!isCardKind(kind) || !Number.isSafeInteger(id) || !CARDS[kind]!.read(db, name, showing)) refuse(404, '没有找到要发的东西')
  return name
}

export const cardsOf = (db: Database, kind: string, showing: Showing): ChatCard[] =>
  CARDS[kind]!.own(db, showing).map((name) => readCard(db, kind, name, showing))
