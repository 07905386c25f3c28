/** The one book of gold eggs. A balance is the sum of a member's rows; rows are added, never changed. */
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { hadFormerReward } from '../members/former-logins'
import { openingRows } from './opening-eggs'

/**
 * Each member has three, one for each `account` of the book: "frozen" holds eggs set aside until an order or a withdrawal ends, "ad" the ad
 * coins, which buy only what says so.
 */
export type Purse = 'eggs' | 'frozen' | 'ad'

export const KINDS = {
  task: '任务奖励',
  signin: '每日签到',
  game: '小游戏',
  chest: '福利宝箱',
  invite: '邀请好友',
  activity: '活动奖励',
  ticket: '票根奖励',
  exchange: '兑换商品',
  refund: '退回金蛋',
  transfer: '金蛋转赠',
  tip: '打赏',
  announcement: '通告报酬',
  publish: '发布任务',
  withdraw: '金蛋提现',
  recharge: '金蛋充值',
  rental: '物品租赁',
  recycle: '旧物回收',
  ad_reward: '广告奖励',
  ad_spend: '广告币消费',
  system: '系统发放',
} as const
export type Kind = keyof typeof KINDS

/** What is taken back is no reward, though it stands among them. */
export const kindText = ({ kind, source }: { kind: Kind; source: string }) => (source.includes(BACK) ? '收回奖励' : KINDS[kind])

/** What came back says so: by the name of a product alone it would look earned. */
export const titleText = ({ kind, title, amount }: Pick<Booking, 'kind' | 'title' | 'amount'>) =>
  kind === 'refund' && amount > 0 && !title.includes('退') ? `退回：${title}` : title

/** In the source of a row that takes eggs back. */
const BACK = ':back:'

export interface Booking {
  memberId: number
  /** Whole eggs: above 0 is income. */
  amount: number
  kind: Kind
  /** What it was for, in the member's words. */
  title: string
  /** Names the event, so that it can be booked only once: "task:17", "order:5:refund". */
  source: string
  account?: Purse
  /** The brand that they came from or went to. */
  brandId?: number
  /** They may buy things, but go to nobody else, nor turn into money. Usual for the kinds in `SPEND_ONLY`. */
  bound?: boolean
  /** The source of the booking that is undone, wholly or in parts: what was bound before is bound again, and what is taken back is what had come. */
  returns?: string
}

/** Income of these kinds is bound: the clock says yes to anybody who claims it, and one phone can claim it all. */
const SPEND_ONLY: Kind[] = ['activity', 'invite', 'system']

/** Ways on which eggs reach somebody else, or become money. */
const GIVEN_AWAY: Kind[] = ['transfer', 'tip', 'announcement', 'publish', 'withdraw']

export const balanceOf = (db: Database, memberId: number, account: Purse = 'eggs') =>
  db.value<number>('SELECT balance FROM ledger WHERE member_id = :memberId AND account = :account ORDER BY id DESC LIMIT 1', {
    memberId,
    account,
  }) ?? 0

/** To others 2,375 is "2,300": what somebody has is nobody else's business, how far they are ahead is. */
export function eggsShown(eggs: number, memberId: number, readerId: number | undefined): number {
  const step = memberId === readerId ? 1 : 10 ** Math.max(0, String(eggs).length - 2)
  return Math.floor(eggs / step) * step
}

const boundOf = (db: Database, memberId: number) =>
  db.value<number>('SELECT COALESCE(SUM(bound), 0) FROM ledger WHERE member_id = :memberId AND bound <> 0', { memberId })!

/** What a member may send to others or withdraw. */
export const freeBalanceOf = (db: Database, memberId: number) => balanceOf(db, memberId) - boundOf(db, memberId)

/** Of the bound eggs that a booking moved, those that no part of its return has moved back. */
function stillBound(db: Database, memberId: number, source: string): number {
  const rows = db.all<{ source: string; bound: number }>(
    `SELECT source, bound FROM ledger WHERE member_id = :memberId AND bound <> 0 AND (source = :source OR source GLOB :source || ':*')`,
    { memberId, source },
  )
  const moved = rows.find((row) => row.source === source)?.bound ?? 0
  return Math.abs(rows.reduce((sum, { bound }) => (bound * moved < 0 ? sum + bound : sum), moved))
}

/** How many of the eggs that come or go are bound; whoever buys something spends those first. */
function boundShare(db: Database, { memberId, amount, kind, bound, returns }: Booking): number {
  if (bound ?? (amount > 0 && !returns && SPEND_ONLY.includes(kind))) return amount
  if (returns) {
    const boundEggs = stillBound(db, memberId, returns)
    if (amount > 0) return Math.min(amount, boundEggs)
    // Else whoever gives a reward back would pay with bound eggs, and keep free ones.
    return -Math.min(boundOf(db, memberId), Math.max(Math.min(-amount, boundEggs), -amount - freeBalanceOf(db, memberId)))
  }
  if (amount > 0) return 0
  if (GIVEN_AWAY.includes(kind)) return freeBalanceOf(db, memberId) + amount < 0 ? refuse(REFUSED.eggsShort, '这些金蛋只能用来兑换') : 0
  return -Math.min(boundOf(db, memberId), -amount)
}

export const isBooked = (db: Database, source: string) => db.has('SELECT 1 FROM ledger WHERE source = :source', { source })
/** The same for what comes once to a person, as an activity's or the system's: also with an account that is closed by now. */
export const hadReward = (db: Database, memberId: number, source: string): boolean =>
  isBooked(db, source) || hadFormerReward(db, memberId, source)

/** Returns the balance afterwards. Belongs into the transaction that changes what the eggs were paid for. */
export function book(db: Database, booking: Booking, now: number): number {
  const { memberId, amount, kind, title, source, account = 'eggs', brandId = 0 } = booking
  if (!Number.isSafeInteger(amount) || amount === 0) throw new Error(`Not an amount of eggs: ${amount}`)
  return db.transaction(() => {
    const balance = balanceOf(db, memberId, account) + amount
    if (balance < 0) refuse(REFUSED.eggsShort, account === 'ad' ? '广告币余额不足' : '金蛋余额不足')
    if (isBooked(db, source)) refuse(REFUSED.nothingDue, '这笔金蛋已经入账')
    const bound = account === 'eggs' ? boundShare(db, booking) : 0
    db.insert('ledger', { member_id: memberId, account, amount, balance, bound, brand_id: brandId, kind, title, source, created_at: now })
    return account === 'eggs' && amount > 0 ? payDebts(db, memberId, now) : balance
  })
}

/**
 * For an account that closes: others keep the eggs that they gave and got, without its name. Both are SQL: the new `title`, and
 * which `sources` the rows have that get it.
 */
export const renameBookings = (db: Database, memberId: number, title: string, sources: string) =>
  void db.run(`UPDATE ledger SET title = ${title} WHERE source IN (SELECT ${sources})`, { memberId })

interface Debt extends RowOf<typeof TABLES, 'egg_debt'> {
  kind: Kind
}

/**
 * Takes back eggs whose reason is gone, once; `source` is the one under which they were booked. What was spent or set aside
 * meanwhile is owed: the next eggs that come in pay it. Or whoever is quick enough would keep them. Where somebody had given
 * them, `givenSource` names that booking: all that is taken back, whenever it is, goes to that person. `part` is how many go back
 * where that isn't all.
 */
export function takeBack(db: Database, source: string, title: string, now: number, givenSource = '', part?: number): void {
  db.transaction(() => {
    const sql = `INSERT OR IGNORE INTO egg_debt SELECT source, member_id, COALESCE(:part, amount), kind, :title, :given FROM ledger WHERE source = :source AND account = 'eggs' AND amount > 0`
    if (!db.run(sql, { source, title, given: givenSource, part }).changes) return
    payDebts(db, db.one<Debt>('SELECT * FROM egg_debt WHERE source = :source', { source })!.member_id, now)
  })
}

export const isTakenBack = (db: Database, source: string) => db.has('SELECT 1 FROM egg_debt WHERE source = :source', { source })

/** What was taken back can be earned again, under a name of its own. */
export function earnedAnew(db: Database, source: string): string {
  let name = source
  while (isTakenBack(db, name)) name += ':again'
  return name
}

/** Returns what is left. */
function payDebts(db: Database, memberId: number, now: number): number {
  // One after the other: whoever gets eggs back may owe some to this member.
  const debt = db.one<Debt>('SELECT * FROM egg_debt WHERE member_id = :memberId AND owed > 0 ORDER BY rowid LIMIT 1', { memberId })
  const balance = balanceOf(db, memberId)
  if (!debt || !balance) return balance
  const { source, owed, kind, title, given: givenSource } = debt
  const amount = Math.min(owed, balance)
  db.run('UPDATE egg_debt SET owed = owed - :amount WHERE source = :source', { source, amount })
  const brandId = db.value<number>('SELECT brand_id FROM ledger WHERE source = :source', { source })
  book(db, { memberId, amount: -amount, kind, title, source: `${source}${BACK}${owed}`, returns: source, brandId }, now)
  const giver = db.value<number>('SELECT member_id FROM ledger WHERE source = :given', { given: givenSource })
  const gift = { kind: 'refund', title, source: `${givenSource}:returned:${owed}`, returns: givenSource, brandId } as const
  if (giver) book(db, { ...gift, memberId: giver, amount }, now)
  return payDebts(db, memberId, now)
}

/** Begins the source of a reward that a member's shop has paid. */
export const SHOP_REWARD = 'shop-'

/** Those rows of the book that may be earnings: an index holds them by their time. */
const INCOME = `amount > 0 AND kind NOT IN ('refund', 'transfer', 'tip', 'announcement', 'recharge') AND source NOT GLOB '${SHOP_REWARD}*' AND source NOT GLOB 'receipt:*'`
/** In SQL, a prize of a try at one's luck (`draw:`) that had a price. */
export const IS_PAID_TRY = "(source GLOB 'draw:*' AND source || ':price' IN (SELECT source FROM ledger))"
/**
 * Income that counts as earned: nobody climbs a ranking or gets a badge with bought eggs, with eggs that came back or from
 * another member, for a receipt that a friend's shop accepts, nor with a reward that had to go back. That one could be had again and again.
 * Nor with prizes of paid tries at one's luck, which bring back fewer eggs than they cost.
 */
export const EARNED = `${INCOME} AND source NOT IN (SELECT source FROM egg_debt)
  AND NOT ${IS_PAID_TRY}`

/**
 * Eggs that a member used for something, a tip too. Those that were sent to somebody, became money, came back or were taken back
 * were not; a deposit is only lent.
 */
export const USED = `amount < 0 AND kind IN ('exchange', 'rental', 'game', 'tip') AND source NOT GLOB '*${BACK}*' AND source NOT GLOB '*:deposit'
  AND NOT EXISTS (SELECT 1 FROM ledger r WHERE r.source = ledger.source || ':refund')`

export const earnedSince = (db: Database, memberId: number, since: number) =>
  db.value<number>(
    `SELECT COALESCE(SUM(amount), 0) FROM ledger
    WHERE member_id = :memberId AND account = 'eggs' AND ${EARNED} AND created_at >= :since`,
    { memberId, since },
  )!

/** All that came to a member, also gifts and pay that do not count as earned; nothing that was bought. */
export const CAME = "account = 'eggs' AND amount > 0 AND kind NOT IN ('refund', 'recharge')"

export const cameSince = (db: Database, memberId: number, since: number) =>
  db.value<number>(`SELECT COALESCE(SUM(amount), 0) FROM ledger WHERE member_id = :memberId AND ${CAME} AND created_at >= :since`, {
    memberId,
    since,
  })!

const TABLES = `
  CREATE TABLE ledger (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, account TEXT NOT NULL, amount INTEGER NOT NULL, balance INTEGER NOT NULL CHECK (balance >= 0),
    bound INTEGER NOT NULL DEFAULT 0, brand_id INTEGER NOT NULL DEFAULT 0,
    kind TEXT NOT NULL, title TEXT NOT NULL, source TEXT NOT NULL UNIQUE, created_at INTEGER NOT NULL);
  CREATE INDEX ledger_member ON ledger (member_id, account, id);
  CREATE INDEX ledger_bound ON ledger (member_id, created_at, bound) WHERE bound <> 0;
  CREATE INDEX ledger_brand ON ledger (brand_id, created_at) WHERE brand_id > 0;
  CREATE TABLE egg_debt (source TEXT PRIMARY KEY, member_id INTEGER NOT NULL, owed INTEGER NOT NULL, kind TEXT NOT NULL, title TEXT NOT NULL,
    given TEXT NOT NULL DEFAULT '');
  CREATE INDEX egg_debt_member ON egg_debt (member_id);
`

/** What everybody has, for the ranking, and who earned lately: the whole book is too long to be read for one page. */
const TOTALS = `
  CREATE INDEX ledger_earned ON ledger (created_at, member_id, amount, kind, source) WHERE account = 'eggs' AND ${INCOME};
  CREATE INDEX ledger_spent ON ledger (created_at, amount, kind, source) WHERE account = 'eggs' AND amount < 0;
  CREATE TABLE egg_total (member_id INTEGER PRIMARY KEY, eggs INTEGER NOT NULL);
  CREATE INDEX egg_total_eggs ON egg_total (eggs DESC, member_id) WHERE eggs > 0;
  CREATE TRIGGER ledger_added AFTER INSERT ON ledger WHEN NEW.account = 'eggs' BEGIN
    INSERT INTO egg_total (member_id, eggs) VALUES (NEW.member_id, NEW.amount) ON CONFLICT (member_id) DO UPDATE SET eggs = eggs + NEW.amount;
  END;
  CREATE TRIGGER ledger_gone AFTER DELETE ON ledger WHEN OLD.account = 'eggs' BEGIN
    UPDATE egg_total SET eggs = eggs - OLD.amount WHERE member_id = OLD.member_id;
  END;
`

export default defineFamily({
  tables: TABLES + TOTALS,
  personal: {
    // The books.
    ledger: 'keep',
    egg_total: 'keep',
    egg_debt: 'keep',
  },
  books: ['ledger'],
  firstData: (now) => ({ ledger: openingRows(now) }),
})
