/** Tries at one's luck: the chance, its price, the stock and the prize change together or not at all. */
import { randomInt } from 'node:crypto'
import { LUCK_REFUSED } from '@/api/codes/luck'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { BIG_PRIZE, SAMPLE_TRIES, luckBookings } from '../samples/luck'
import { eggPrize, type Prize, type PrizeType } from '../samples/odds'
import { DAY, startOfDay } from '../time'
import { recordAction } from '../members/actions'
import { notify } from '../messages/notifications'
import { claimCoupon, claimedCount, couponById, hasHadCoupon } from '../coupons/coupons'
import { gameOf } from '../play/game-rows'
import { leftToday } from '../play/round-worth'
import { book } from '../eggs/ledger'
import { bookUnseen, owedFor } from '../eggs/unseen-work'

export const PRIZE_STATUS = { pending: 0, issued: 1, claimed: 2, shipping: 3, shipped: 4 } as const

export interface Draw extends RowOf<typeof TABLES, 'draw'> {
  /** 0 for the platform's own wheel. */
  brand_id: number
  type: PrizeType
  /** Eggs, or the number of a coupon. */
  value: number
  /** None for a try that won nothing. */
  status: number | null
  /** Nobody has looked under this card yet, and nothing of it is booked. */
  is_closed: number
}

/** Tries a day that cost nothing, by the game's code. */
const FREE: Record<string, number> = { lucky_wheel: 1, guaguale: 3, slot_machine: 5, card_flip: 10, fortune_box: 0 }

export const hasFreeTries = (game: string) => Object.hasOwn(FREE, game)

/** In SQL: neither what was given without a try, nor boxes that a round opens, count as tries of their own. */
export const IS_TRY = "game NOT IN ('fortune_box', 'yuxiang_relay')"

/** The day's own free tries, and those that were won today. */
function todaysTries(db: Database, memberId: number | undefined, game: string, now: number): number {
  const {
    used,
    won,
    given: givenTries,
  } = db.one<Record<'used' | 'won' | 'given', number>>(
    `SELECT COALESCE(SUM(cost = 0), 0) AS used, COALESCE(SUM(type = 'free_try'), 0) AS won,
      (SELECT COUNT(*) FROM given_try WHERE member_id = :memberId AND game = :game AND used_at >= :today) AS given
    FROM draw WHERE member_id = :memberId AND game = :game AND created_at >= :today`,
    { memberId: memberId ?? 0, game, today: startOfDay(now) },
  )!
  return Math.max(0, FREE[game]! + won + givenTries - used)
}

/** And those that somebody was given: they wait for their day. */
export const freeTries = (db: Database, memberId: number | undefined, game: string, now: number): number =>
  todaysTries(db, memberId, game, now) +
  db.value<number>('SELECT COUNT(*) FROM given_try WHERE member_id = :memberId AND game = :game AND used_at = 0', {
    memberId: memberId ?? 0,
    game,
  })!

export const giveTry = (db: Database, memberId: number, game: string): void => void db.insert('given_try', { member_id: memberId, game })

/** The day's own go first. */
function useFreeTry(db: Database, memberId: number, game: string, now: number): void {
  if (todaysTries(db, memberId, game, now)) return
  const { changes } = db.run(
    `UPDATE given_try SET used_at = :now
    WHERE id = (SELECT MIN(id) FROM given_try WHERE member_id = :memberId AND game = :game AND used_at = 0)`,
    { memberId, game, now },
  )
  if (!changes) refuse(LUCK_REFUSED.dayOver, '今天的免费次数用完了，明天再来')
}

/** How many are left of what there is a number of. */
export function stockOf(db: Database, { id, type, value, stock }: Prize): number | undefined {
  if (type === 'coupon') return Math.max(0, couponById(db, value).total - claimedCount(db, value))
  if (stock === undefined) return undefined
  const count = db.value<number>("SELECT COUNT(*) FROM draw WHERE type = 'physical' AND prize_id = :id", { id })!
  return Math.max(0, stock - count)
}

/** Neither what is gone, nor a second coupon of a kind. */
const canHave = (db: Database, memberId: number, prize: Prize) =>
  stockOf(db, prize) !== 0 && !(prize.type === 'coupon' && hasHadCoupon(db, prize.value, memberId))

function pick(db: Database, memberId: number, prizes: Prize[]): Prize {
  const open = prizes.filter((prize) => canHave(db, memberId, prize))
  let rest = randomInt(open.reduce((sum, { weight }) => sum + weight, 0))
  return open.find(({ weight }) => (rest -= weight) < 0)!
}

export interface Try {
  game: string
  prizes: Prize[]
  /** 0 for a free try. */
  cost?: number
  /** What a dearer try brings more. */
  times?: number
  brandId?: number
  /** A card that is dealt now and uncovered later. */
  isClosed?: boolean
  /** It is drawn within a round, which counts as played when it is over. */
  isInRound?: boolean
}

export function draw(
  db: Database,
  memberId: number,
  { game, prizes, cost = 0, times = 1, brandId = 0, isClosed, isInRound }: Try,
  now: number,
): Draw {
  return db.transaction(() => {
    if (!cost) useFreeTry(db, memberId, game, now)
    if (cost > leftToday(db, memberId, now).spend) refuse(LUCK_REFUSED.dayOver, '今天玩游戏花的金蛋到上限了，明天再来')
    const { id: prize_id, name, type, value } = pick(db, memberId, prizes)
    const worth = type === 'integral' ? value * times : value
    const row = {
      member_id: memberId,
      game,
      brand_id: brandId,
      prize_id,
      name: type === 'integral' ? eggPrize(worth) : name,
      type,
      value: worth,
      cost,
      is_closed: Number(!!isClosed),
      created_at: now,
    }
    const id = db.insert('draw', row)
    if (cost) book(db, { memberId, amount: -cost, kind: 'game', title: gameOf(game).name, source: `draw:${id}:price`, brandId }, now)
    return isClosed ? drawById(db, id) : uncover(db, id, now, isInRound)
  })
}

const drawSource = (id: number) => `draw:${id}`
/** To whoever got many eggs for nothing lately, those that were won come over several days. */
export const eggsToCome = (db: Database, id: number): number => owedFor(db, drawSource(id))?.rest ?? 0

const drawById = (db: Database, id: number) => db.one<Draw>('SELECT * FROM draw WHERE id = :id', { id })!

/** In place of a coupon that was still to be had when its card was dealt. */
const INSTEAD = { name: '10 枚金蛋', type: 'integral', value: 10 } as const

/** Gives the member what was won. Belongs into a transaction. */
export function uncover(db: Database, id: number, now: number, isInRound = false): Draw {
  const won = drawById(db, id)
  const { member_id: memberId, game, brand_id: brandId } = won
  if (won.type === 'coupon' && !canHave(db, memberId, { ...won, weight: 0 })) {
    db.update('draw', id, INSTEAD)
    Object.assign(won, INSTEAD)
  }
  const { type, value } = won
  const status = {
    integral: PRIZE_STATUS.issued,
    free_try: PRIZE_STATUS.issued,
    coupon: PRIZE_STATUS.claimed,
    physical: PRIZE_STATUS.pending,
    thanks: null,
  }
  if (type === 'integral') {
    const prize = { memberId, amount: value, kind: 'game', title: gameOf(game).name, source: drawSource(id), brandId } as const
    // What was won for nothing, or for eggs that go to nobody else, goes to nobody else either.
    if (won.cost)
      book(db, { ...prize, bound: db.has('SELECT 1 FROM ledger WHERE bound < 0 AND source = :price', { price: `draw:${id}:price` }) }, now)
    else bookUnseen(db, prize, now)
  }
  if (type === 'coupon') claimCoupon(db, value, memberId, now)
  db.update('draw', id, { is_closed: 0, status: status[type] })
  if (!isInRound) recordAction(db, memberId, 'game', game, now)
  return drawById(db, id)
}

/** A thing that somebody has earned otherwise: it lies among their prizes and waits for an address. Nothing when none is left. */
export function givePrize(db: Database, memberId: number, game: string, prize: Prize, now: number): Draw | undefined {
  if (stockOf(db, prize) === 0) return undefined
  const { id: prize_id, name, type } = prize
  const row = { member_id: memberId, game, prize_id, name, type, status: PRIZE_STATUS.pending, created_at: now }
  return drawById(db, db.insert('draw', row))
}

/** The card that was dealt and not uncovered yet: it stays the member's, also on another day. */
export const closedCard = (db: Database, memberId: number) =>
  db.one<Draw>('SELECT * FROM draw WHERE member_id = :memberId AND is_closed = 1', { memberId })

export const levelOfPrize = ({ type, value }: Pick<Draw, 'type' | 'value'>) =>
  type === 'physical' || (type === 'integral' && value >= BIG_PRIZE) ? 'big' : 'small'
/** The same in SQL. */
export const IS_BIG_PRIZE = `(type = 'physical' OR (type = 'integral' AND value >= ${BIG_PRIZE}))`

const TABLES = `
  CREATE TABLE draw (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, game TEXT NOT NULL, brand_id INTEGER NOT NULL DEFAULT 0, prize_id INTEGER NOT NULL DEFAULT 0,
    name TEXT NOT NULL, type TEXT NOT NULL, value INTEGER NOT NULL DEFAULT 0, cost INTEGER NOT NULL DEFAULT 0, status INTEGER, is_closed INTEGER NOT NULL DEFAULT 0,
    address TEXT NOT NULL DEFAULT '', changed_at INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL);
  CREATE INDEX draw_member ON draw (member_id, game, created_at);
  CREATE INDEX draw_game ON draw (game, created_at);
  CREATE INDEX draw_packed ON draw (status, changed_at) WHERE status IS NOT NULL;
  CREATE INDEX draw_thing ON draw (prize_id) WHERE type = 'physical';
  CREATE TABLE given_try (id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, game TEXT NOT NULL, used_at INTEGER NOT NULL DEFAULT 0);
  CREATE INDEX given_try_member ON given_try (member_id, game, used_at);
`

const IS_ONLY = (row: string) =>
  `NOT EXISTS (SELECT 1 FROM draw WHERE member_id = ${row}.member_id AND game = ${row}.game AND id <> ${row}.id)`
/** How often each game was tried, and by how many. */
const TOTALS = `
  CREATE TABLE draw_total (game TEXT PRIMARY KEY, tries INTEGER NOT NULL, players INTEGER NOT NULL);
  CREATE TRIGGER draw_made AFTER INSERT ON draw BEGIN
    INSERT INTO draw_total (game, tries, players) SELECT NEW.game, 1, 1 WHERE 1
      ON CONFLICT (game) DO UPDATE SET tries = tries + 1, players = players + ${IS_ONLY('NEW')};
  END;
  CREATE TRIGGER draw_gone AFTER DELETE ON draw BEGIN
    UPDATE draw_total SET tries = tries - 1, players = players - ${IS_ONLY('OLD')} WHERE game = OLD.game;
  END;
`

export default defineFamily({
  tables: TABLES + TOTALS,
  personal: { draw: { address: '' }, given_try: 'delete' },
  openingEggs: luckBookings,
  firstData: (now) => ({
    draw: [
      ...SAMPLE_TRIES.map(({ id, member_id, game, cost, prize, days }) => ({
        id,
        member_id,
        game,
        name: prize ? `${prize} 枚金蛋` : '谢谢参与',
        type: prize ? 'integral' : 'thanks',
        value: prize,
        cost,
        status: prize ? PRIZE_STATUS.issued : null,
        created_at: now - days * DAY,
      })),
      { id: 101, member_id: 1, game: 'lucky_wheel', prize_id: 6, name: '帆布书包', type: 'physical', status: 0, created_at: now - 2 * DAY },
      { id: 102, member_id: 1, game: 'lucky_wheel', prize_id: 2, name: '谢谢参与', type: 'thanks', created_at: now - 4 * DAY },
      {
        id: 103,
        member_id: 1,
        game: 'lucky_wheel',
        prize_id: 8,
        name: '面包八五折',
        type: 'coupon',
        value: 4,
        status: 2,
        created_at: now - 12 * DAY,
      },
    ],
  }),
  /** The house packs a prize on the day after it knows where to. */
  passTime(db, now) {
    const packed = `SELECT * FROM draw WHERE status = ${PRIZE_STATUS.shipping} AND changed_at <= :since`
    for (const { id, member_id, game, name } of db.all<Draw>(packed, { since: now - DAY }))
      db.transaction(() => {
        db.update('draw', id, { status: PRIZE_STATUS.shipped })
        const words = { title: '奖品寄出了', content: `「${name}」已经寄出。` }
        // The wheel's own list names its prizes alone.
        const route = game === 'lucky_wheel' ? '/pages/activity/lucky-wheel/records' : '/pages/game/lucky-records/index'
        notify(db, member_id, { category: 'order', ...words, route }, now)
      })
  },
})
