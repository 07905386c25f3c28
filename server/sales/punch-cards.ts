/** Punch cards: paid once, used several times. A card in money exists from the moment the provider says that it came. */
import { REFUSED } from '@/api/codes'
import { priceWithCard } from '@/subjects/sales/punch-card'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { PAY_WITHIN, yuan } from '@/utils/money'
import { PUNCH_CARDS, type PunchCard } from '../samples/punch-cards'
import { DAY, lastMoment, timeText } from '../time'
import { hadBefore } from '../members/former-logins'
import { book } from '../eggs/ledger'
import { definePayable, payBack } from '../eggs/payments'
import { notify } from '../messages/notifications'
import { isClosed, mustBeOpen, mustBeRun } from '../brands/brands'

export type { PunchCard }
export const PUNCH_CARD = 'punch_card'

/** A member's card, together with what was sold. */
export interface OwnCard extends Pick<PunchCard, 'brand_id' | 'name' | 'uses' | 'reward_type' | 'value' | 'cash' | 'valid_days'> {
  id: number
  card_id: number
  member_id: number
  created_at: number
  /** 0 while it waits for the money. */
  paid_at: number
  ends_at: number
  used: number
}

export type Use = RowOf<typeof TABLES, 'punch_card_use'>

export const cardById = (db: Database, id: number): PunchCard =>
  db.one<PunchCard>('SELECT * FROM punch_card WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '这张次卡已经下架')

export const OWN_CARDS = `SELECT o.*, c.brand_id, c.name, c.uses, c.reward_type, c.value, c.cash, c.valid_days, (SELECT COUNT(*) FROM punch_card_use u WHERE u.own_id = o.id) AS used
  FROM own_punch_card o JOIN punch_card c ON c.id = o.card_id`

const ownById = (db: Database, id: number, memberId: number) =>
  db.one<OwnCard>(`${OWN_CARDS} WHERE o.id = :id AND o.member_id = :memberId`, { id, memberId })

/** What is not paid for is no card yet. */
export function ownCard(db: Database, id: number, memberId: number): OwnCard {
  const card = ownById(db, id, memberId)
  return card?.paid_at ? card : refuse(REFUSED.notThere, '没有找到这张次卡')
}

const activate = (db: Database, { id, valid_days }: Pick<OwnCard, 'id' | 'valid_days'>, now: number) =>
  db.update('own_punch_card', id, { paid_at: now, ends_at: lastMoment(now, valid_days) })

/** Refuses a second free card, and one that nobody would take, or not now: its days begin at once. */
export function checkCard(db: Database, { id, brand_id, cash, points }: PunchCard, memberId: number | undefined): void {
  mustBeRun(db, brand_id)
  mustBeOpen(db, brand_id)
  if (cash || points || !memberId) return
  const isHad =
    db.has('SELECT 1 FROM own_punch_card WHERE card_id = :id AND member_id = :memberId', { id, memberId }) ||
    hadBefore(db, memberId, 'punch_card', id)
  if (isHad) refuse(REFUSED.notNow, '这张卡每人领一次，你已经领过了')
}

/** Eggs leave at once, money is still to come. Whoever did not pay yet gets the same card again. */
export function buyCard(db: Database, card: PunchCard, memberId: number, now: number): number {
  return db.transaction(() => {
    checkCard(db, card, memberId)
    const open = db.one<{ id: number }>(
      'SELECT id FROM own_punch_card WHERE card_id = :cardId AND member_id = :memberId AND paid_at = 0 AND created_at > :since',
      { cardId: card.id, memberId, since: now - PAY_WITHIN },
    )
    if (open) return open.id
    const id = db.insert('own_punch_card', { card_id: card.id, member_id: memberId, created_at: now, paid_at: 0, ends_at: 0 })
    if (card.cash) return id
    if (card.points)
      book(
        db,
        { memberId, amount: -card.points, kind: 'exchange', title: card.name, source: `punch-card:${id}`, brandId: card.brand_id },
        now,
      )
    activate(db, { id, valid_days: card.valid_days }, now)
    return id
  })
}

definePayable(PUNCH_CARD, {
  due: (db, id, memberId, now) => {
    const card = ownById(db, id, memberId) ?? refuse(REFUSED.orderMissing, '订单不存在')
    if (card.paid_at) return refuse(REFUSED.notNow, '订单已经支付')
    return card.created_at + PAY_WITHIN <= now || isClosed(db, card.brand_id) ? refuse(REFUSED.notNow, '订单已结束，请重新购买') : card.cash
  },
  paid: (db, id, now) => activate(db, db.one<OwnCard>(`${OWN_CARDS} WHERE o.id = :id`, { id })!, now),
})

/** For an account that closes, or a shop that does: what the open uses have cost goes back. */
function endCards(db: Database, of: { memberId: number } | { brandId: number }, now: number): void {
  const whose = 'memberId' in of ? 'o.member_id = :memberId' : 'c.brand_id = :brandId'
  const open = `SELECT * FROM (${OWN_CARDS} WHERE ${whose} AND o.paid_at > 0 AND o.ends_at > :now) WHERE used < uses`
  for (const card of db.all<OwnCard>(open, { ...of, now })) {
    const { id, card_id, member_id: memberId, brand_id: brandId, name: title, uses, used } = card
    const { cash, points } = cardById(db, card_id)
    const [money, eggs] = [cash, points].map((price) => Math.floor((price * (uses - used)) / uses)) as [number, number]
    db.update('own_punch_card', id, { ends_at: now })
    if (money) payBack(db, memberId, id, money, now, 'punch_card')
    const source = `punch-card:${id}`
    if (eggs) book(db, { memberId, amount: eggs, kind: 'refund', title, source: `${source}:refund`, returns: source, brandId }, now)
    if ('memberId' in of) continue
    const content = money || eggs ? `「${title}」的店铺关了，没用完的次数已退回。` : `「${title}」的店铺关了。`
    const route = '/pages/marketing/punch-card/my-cards?tab=expired'
    notify(db, memberId, { category: 'order', title: '次卡不能再用了', content, route, bizType: PUNCH_CARD, bizId: id }, now)
  }
}

/** One use, for a price in fen. */
export function punch(db: Database, card: OwnCard, price: number, now: number): Use {
  if (card.ends_at <= now) refuse(REFUSED.notNow, '这张次卡已经过期')
  if (card.used >= card.uses) refuse(REFUSED.notNow, '这张次卡已经用完')
  const number = card.used + 1
  const { discount } = priceWithCard(price, benefitOf(card))
  const row = { own_id: card.id, number, price, discount, created_at: now }
  const id = db.insert('punch_card_use', row)
  const source = `punch-card:${card.id}`
  // They come back from what the card cost: no income, and bound if they were.
  if (card.reward_type === 'points')
    book(
      db,
      {
        memberId: card.member_id,
        amount: card.value,
        kind: 'refund',
        title: card.name,
        source: `${source}:use:${number}`,
        returns: source,
        brandId: card.brand_id,
      },
      now,
    )
  return { id, ...row }
}

export const usesOf = (db: Database, { id }: OwnCard) =>
  db.all<Use>('SELECT * FROM punch_card_use WHERE own_id = :id ORDER BY number DESC', { id })

export const benefitOf = ({ reward_type, value }: Pick<PunchCard, 'reward_type' | 'value'>) => ({
  reward_type,
  discount_value: reward_type === 'discount' || reward_type === 'points' ? value : yuan(value),
  discount_unit: reward_type === 'points' ? 'eggs' : '',
  current_discount: reward_type === 'discount' ? value / 10 : 10,
})

export const useRecord = ({ id, number, price, discount, created_at }: Use) => ({
  id,
  use_number: number,
  created_at: timeText(created_at).replace(' ', 'T'),
  original_price: yuan(price),
  discount_amount: yuan(discount),
  final_price: yuan(price - discount),
})

const TABLES = `
  CREATE TABLE punch_card (
    id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, name TEXT NOT NULL, description TEXT NOT NULL, terms TEXT NOT NULL, uses INTEGER NOT NULL,
    reward_type TEXT NOT NULL, value INTEGER NOT NULL, cash INTEGER NOT NULL, points INTEGER NOT NULL, worth INTEGER NOT NULL, valid_days INTEGER NOT NULL);
  CREATE TABLE own_punch_card (
    id INTEGER PRIMARY KEY AUTOINCREMENT, card_id INTEGER NOT NULL, member_id INTEGER NOT NULL, created_at INTEGER NOT NULL, paid_at INTEGER NOT NULL,
    ends_at INTEGER NOT NULL);
  CREATE INDEX own_punch_card_member ON own_punch_card (member_id, ends_at);
  CREATE INDEX own_punch_card_sold ON own_punch_card (card_id, paid_at);
  CREATE TABLE punch_card_use (
    id INTEGER PRIMARY KEY, own_id INTEGER NOT NULL, number INTEGER NOT NULL, price INTEGER NOT NULL, discount INTEGER NOT NULL, created_at INTEGER NOT NULL,
    UNIQUE (own_id, number));
`

export default defineFamily({
  tables: TABLES,
  personal: {
    // The books of the shop.
    own_punch_card: 'keep',
  },
  once: { punch_card: 'SELECT card_id AS id FROM own_punch_card WHERE member_id = :memberId' },
  notices: { [PUNCH_CARD]: { kind: 'visit' } },
  onLeave: (db, memberId, now) => endCards(db, { memberId }, now),
  onShopClosed: (db, brandId, now) => endCards(db, { brandId }, now),
  firstData: (now) => ({
    punch_card: PUNCH_CARDS.map((card) => ({ ...card })),
    own_punch_card: [
      [1, 1, 30, 60],
      [2, 6, 4, 41],
      [3, 4, 9, 21],
      [4, 4, 40, -10],
    ].map(([id, card_id, bought, daysLeft], index) => ({
      id,
      card_id,
      member_id: index === 3 ? 2 : 1,
      created_at: now - bought! * DAY,
      paid_at: now - bought! * DAY,
      ends_at: lastMoment(now, daysLeft!),
    })),
    punch_card_use: [
      [1, 1, 3200, 480, 26],
      [1, 2, 2800, 420, 18],
      [1, 3, 4600, 690, 11],
      [1, 4, 1999, 300, 2],
      [3, 1, 1800, 180, 8],
      [3, 2, 2400, 240, 6],
      [3, 3, 1500, 150, 1],
    ].map(([own_id, number, price, discount, days], index) => ({
      id: index + 1,
      own_id,
      number,
      price,
      discount,
      created_at: now - days! * DAY,
    })),
  }),
})
