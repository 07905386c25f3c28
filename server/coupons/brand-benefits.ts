/** Treats that brands give away in their shops: one of each for a member, with a code to show there. */
import { randomInt } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { DAY, lastMoment } from '../time'
import { hadBefore, isReturning } from '../members/former-logins'
import { isBooked } from '../eggs/ledger'
import { bookReward } from '../eggs/reward-news'
import { hasVisited } from '../brands/store-visits'
import { obstacle } from '../refusal'
import { worksFor } from '../staff/staff'
import { PROPS_CATEGORY } from '../samples/products'
import { OPEN_COUPONS } from './coupons'

export interface Benefit extends RowOf<typeof TABLES, 'brand_benefit'> {
  /** Gold eggs that it consists of, booked at once; 0 for a treat in the shop. */
  eggs: number
}
export type HeldBenefit = RowOf<typeof TABLES, 'held_benefit'>

/** In SQL, what anybody can still have in a shop. The eggs that welcome a guest are given at its tables. */
export const OPEN_TREATS =
  '(SELECT * FROM brand_benefit b WHERE eggs = 0 AND total > (SELECT COUNT(*) FROM held_benefit WHERE benefit_id = b.id))'

/** In SQL, the brand of each benefit that the square lists, or 0: one of ours. */
export const OPEN_BENEFITS = `(SELECT brand_id FROM ${OPEN_COUPONS} UNION ALL SELECT brand_id FROM ${OPEN_TREATS}
  UNION ALL SELECT brand_id FROM product WHERE on_shelf AND stock > 0 AND way IN ('store_consume', 'digital') AND category_id < ${PROPS_CATEGORY})`

export const benefitById = (db: Database, id: number): Benefit =>
  db.one<Benefit>('SELECT * FROM brand_benefit WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '这份权益已经不在了')

/** As it is shown; a treat in the shop is described instead. */
export const eggsIn = ({ eggs }: Benefit): { value?: string } => (eggs ? { value: `${eggs} 金蛋` } : {})

export const benefitsLeft = (db: Database, { id, total }: Benefit) =>
  total - db.value<number>('SELECT COUNT(*) FROM held_benefit WHERE benefit_id = :id', { id })!

/** What decides who may have it. */
type Gift = Pick<Benefit, 'id' | 'eggs' | 'brand_id'>
export const hasItself = (db: Database, { id, eggs, brand_id }: Gift, memberId: number): boolean =>
  !!heldBenefit(db, id, memberId) || (eggs > 0 && isBooked(db, welcomeSource(brand_id, memberId)))
const hadWithFormer = (db: Database, { id, eggs }: Gift, memberId: number): boolean =>
  eggs > 0 ? isReturning(db, memberId) : hadBefore(db, memberId, 'benefit', id)

/** Whether there is nothing more of it for this member. */
export const hasBenefit = (db: Database, benefit: Gift, memberId: number | undefined): boolean =>
  !!memberId && (hasItself(db, benefit, memberId) || hadWithFormer(db, benefit, memberId))
export const heldBenefit = (db: Database, id: number, memberId: number | undefined) =>
  memberId === undefined
    ? undefined
    : db.one<HeldBenefit>('SELECT * FROM held_benefit WHERE benefit_id = :id AND member_id = :memberId', { id, memberId })

/** How many coupons and treats a member can still use, at one brand or at all. */
export const countToUse = (db: Database, memberId: number, now: number, brandId = 0) =>
  db.value<number>(
    `SELECT COUNT(*) FROM (
      SELECT c.brand_id, member_id, used_at, expires_at FROM held_coupon JOIN coupon c ON c.id = coupon_id
      UNION ALL SELECT b.brand_id, member_id, used_at, expires_at FROM held_benefit JOIN brand_benefit b ON b.id = benefit_id)
    WHERE member_id = :memberId AND used_at IS NULL AND expires_at > :now AND :brandId IN (0, brand_id)`,
    { memberId, now, brandId },
  )!

/** Coupons are shown at the same counters. */
function newCode(db: Database): string {
  const code = String(randomInt(10_000_000, 100_000_000))
  const isTaken = db.has('SELECT 1 FROM held_benefit WHERE code = :code UNION SELECT 1 FROM held_coupon WHERE code = :code', { code })
  return isTaken ? newCode(db) : code
}

const WELCOME = 'welcome-gift:'
/** One for each member and brand, whichever page gives it. */
export const welcomeSource = (brandId: number, memberId: number) => `${WELCOME}${brandId}:${memberId}`
/** The eggs of whoever sits down at a brand's table for the first time. They buy things, but cannot be gathered from many accounts. */
function welcome(db: Database, { brand_id: brandId, title, eggs: amount }: Benefit, memberId: number, now: number): void {
  bookReward(db, { memberId, amount, kind: 'activity', title, source: welcomeSource(brandId, memberId), brandId, bound: true }, now)
}
export const isWelcomed = (db: Database, memberId: number): boolean =>
  db.has('SELECT 1 FROM ledger WHERE member_id = :memberId AND source LIKE :gifts', { memberId, gifts: `${WELCOME}%` })

/** A newcomer gets the first welcome at once. Whoever was welcomed somewhere is a new guest elsewhere only by going there. */
function checkGuest(db: Database, { brand_id: brandId, eggs }: Gift, memberId: number, now: number): void {
  if (!eggs) return
  if (worksFor(db, memberId, brandId)) refuse(REFUSED.notClaimable, '自己店里的见面礼，留给客人来领')
  if (isWelcomed(db, memberId) && !hasVisited(db, brandId, memberId, now))
    refuse(REFUSED.notClaimable, '先在这家店签到或点餐，再来领见面礼')
}

/** Whether a brand still welcomes them with so many eggs, on whichever page. */
export const isWelcome = (db: Database, brand_id: number, eggs: number, memberId: number, now: number): boolean => {
  const gift = { id: 0, brand_id, eggs }
  return !hasBenefit(db, gift, memberId) && !obstacle(() => checkGuest(db, gift, memberId, now))
}

/** What a brand gives this member, or has given. */
export const benefitsFor = (db: Database, brandId: number, memberId: number | undefined, now: number): Benefit[] =>
  db
    .all<Benefit>('SELECT * FROM brand_benefit WHERE brand_id = :brandId ORDER BY id', { brandId })
    .filter((benefit) => !memberId || hasItself(db, benefit, memberId) || !obstacle(() => checkGuest(db, benefit, memberId, now)))

/** Whether it was this call that brought it: nobody gets a second one, nor one more than there are. */
export function claimBenefit(db: Database, benefit: Benefit, memberId: number, now: number): boolean {
  return db.transaction(() => {
    if (hasItself(db, benefit, memberId)) return false
    if (hadWithFormer(db, benefit, memberId)) refuse(REFUSED.notClaimable, '每人一份，你以前的账号已经领过')
    checkGuest(db, benefit, memberId, now)
    if (benefitsLeft(db, benefit) <= 0) refuse(REFUSED.notClaimable, '这份权益已经领完了')
    db.insert('held_benefit', {
      benefit_id: benefit.id,
      member_id: memberId,
      code: newCode(db),
      received_at: now,
      expires_at: lastMoment(now, benefit.valid_days),
      used_at: benefit.eggs ? now : null,
    })
    if (benefit.eggs) welcome(db, benefit, memberId, now)
    return true
  })
}

const benefit = (id: number, brand_id: number, title: string, description: string, picture: string, total: number, valid_days: number) => ({
  id,
  brand_id,
  title,
  description,
  image: `/static/images/products/${picture}.png`,
  total,
  valid_days,
  eggs: 0,
})
/** Brands where one sits down, whose tables have a code. */
const WELCOMING = [7, 13, 1, 2, 8]
const welcomeGift = (brandId: number, index: number) => ({
  ...benefit(6 + index, brandId, '新客见面礼', '到账就能用，在店里和平台都可以', 'egg', 500, 30),
  image: '/static/images/pembrik/gold-egg.png',
  eggs: 300,
})

const TABLES = `
  CREATE TABLE brand_benefit (
    id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, title TEXT NOT NULL, description TEXT NOT NULL, image TEXT NOT NULL, total INTEGER NOT NULL,
    valid_days INTEGER NOT NULL, eggs INTEGER NOT NULL DEFAULT 0);
  CREATE INDEX brand_benefit_brand ON brand_benefit (brand_id);
  CREATE TABLE held_benefit (
    id INTEGER PRIMARY KEY, benefit_id INTEGER NOT NULL, member_id INTEGER NOT NULL, code TEXT NOT NULL UNIQUE, received_at INTEGER NOT NULL,
    expires_at INTEGER NOT NULL, used_at INTEGER, UNIQUE (benefit_id, member_id));
  CREATE INDEX held_benefit_member ON held_benefit (member_id);
`

export default defineFamily({
  tables: TABLES,
  personal: { held_benefit: 'delete' },
  once: { benefit: 'SELECT benefit_id AS id FROM held_benefit WHERE member_id = :memberId' },
  // Those that were promised stay good.
  onShopClosed: (db, brandId) =>
    void db.run(
      'UPDATE brand_benefit SET total = (SELECT COUNT(*) FROM held_benefit h WHERE h.benefit_id = brand_benefit.id) WHERE brand_id = :brandId',
      { brandId },
    ),
  firstData: (now) => ({
    brand_benefit: [
      benefit(1, 1, '免费续杯一次', '点任意一杯咖啡，喝完再续一杯美式', 'latte', 200, 30),
      benefit(2, 1, '燕麦奶免费换', '不喝牛奶也不用加钱', 'icedrink', 300, 14),
      benefit(3, 7, '多泡一壶', '点任意一壶茶，茶师再陪你泡一道', 'teapot', 80, 30),
      benefit(4, 13, '汤圆多两颗', '芝麻、花生或者豆沙，自己挑', 'tangyuan', 150, 14),
      benefit(5, 3, '旧书包一次书皮', '带来一本旧书，店里帮你包好', 'notebook', 60, 60),
      ...WELCOMING.map(welcomeGift),
    ],
    held_benefit: [
      { benefit_id: 2, member_id: 1, code: '53008142', received_at: now - DAY, expires_at: lastMoment(now, 13) },
      {
        benefit_id: 3,
        member_id: 1,
        code: '53002957',
        received_at: now - 9 * DAY,
        expires_at: lastMoment(now, 21),
        used_at: now - 4 * DAY,
      },
    ],
  }),
})
