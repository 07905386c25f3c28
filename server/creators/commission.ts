/** The one book of commission: what members earn in money and take out again, in whole fen. Rows are added, never changed. */
import { REFUSED } from '@/api/codes'
import { ACCOUNT_REFUSED } from '@/api/codes/account'
import { WITHDRAWAL } from '@/api/codes/wallet'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { SAMPLE_COMMISSIONS, SAMPLE_PAYOUTS } from '../samples/commission'
import { yuan } from '@/utils/money'
import { DAY, dayText, startOfDay } from '../time'
import { hasCome } from '../members/sample-members'

/** What was confirmed a moment ago may still turn out to be a mistake. */
export const PENDING_TIME = 5 * 60_000

export interface Commission {
  /** Names what was done for it, so that it is paid only once: "application:17", "cooperation:3". */
  event: string
  fen: number
  /** What it was for, in the member's words. */
  title: string
  note?: string
  /** "task" for a creator's work, "promote" for what friends bought, "sales" for what a salesperson's customers did. */
  kind?: 'task' | 'promote' | 'sales' | 'other'
  /** How much more the creator's level brings: 1.2 pays 1.2 times. */
  multiplier?: number
  /** Since when it is sure, where the server hears of it late: the wait counts from then. */
  sureSince?: number
}

export interface CommissionRow extends RowOf<typeof TABLES, 'commission'> {
  kind: 'task' | 'promote' | 'sales' | 'other' | 'withdraw' | 'refund'
  /** Below 0 for what was taken out. */
  amount: number
}

/** Rows that were earned, not moved. */
export const EARNED = "kind IN ('task', 'promote', 'sales', 'other')"

/** Returns what was booked, the level's share included. Belongs into the transaction that confirms the work. */
export function bookCommission(db: Database, memberId: number, commission: Commission, now: number): number {
  const { event, fen, title, kind = 'task', multiplier = 1, sureSince = now } = commission
  const note = [commission.note, multiplier > 1 && `含等级加成 ×${multiplier}`].filter(Boolean).join('，')
  const amount = Math.round(fen * multiplier)
  if (!Number.isSafeInteger(fen) || amount <= 0) throw new Error(`Not an amount of money: ${fen} × ${multiplier}`)
  addRow(db, { member_id: memberId, event, kind, amount, title, note, created_at: now, available_at: sureSince + PENDING_TIME })
  return amount
}

function addRow(db: Database, row: Omit<CommissionRow, 'id'>): void {
  const { event } = row
  if (db.has('SELECT 1 FROM commission WHERE event = :event', { event })) refuse(REFUSED.nothingDue, '这笔佣金已经入账')
  db.insert('commission', { ...row })
}

/** In fen. `settled` is all that ever became available; of it `withdrawn` has arrived where the member wanted it. */
export const commissionOf = (db: Database, memberId: number, now: number) =>
  db.one<Record<'total' | 'pending' | 'available' | 'settled' | 'withdrawn', number>>(
    `SELECT COALESCE(SUM(amount * (${EARNED})), 0) AS total,
      COALESCE(SUM(amount * (available_at > :now)), 0) AS pending,
      COALESCE(SUM(amount * (available_at <= :now)), 0) AS available,
      COALESCE(SUM(amount * (available_at <= :now AND ${EARNED})), 0) AS settled,
      (SELECT COALESCE(SUM(amount), 0) FROM commission_payout WHERE member_id = :memberId AND status = ${WITHDRAWAL.paid}) AS withdrawn
    FROM commission WHERE member_id = :memberId`,
    { memberId, now },
  )!

export const commissionSince = (db: Database, memberId: number, since: number) =>
  db.value<number>(`SELECT COALESCE(SUM(amount), 0) FROM commission WHERE member_id = :memberId AND ${EARNED} AND created_at >= :since`, {
    memberId,
    since,
  })!

/** What was earned on each of the last days, today last, in yuan. */
export function dailyCommission(db: Database, memberId: number, days: number, now: number) {
  const today = startOfDay(now)
  const rows = db.all<{ day: number; sum: number }>(
    `SELECT CAST((created_at - :since) / ${DAY} AS INTEGER) AS day, SUM(amount) AS sum FROM commission
    WHERE member_id = :memberId AND ${EARNED} AND created_at >= :since GROUP BY day`,
    { memberId, since: today - (days - 1) * DAY },
  )
  return Array.from({ length: days }, (_, i) => ({
    label: dayText(today - (days - 1 - i) * DAY)
      .slice(5)
      .split('-')
      .map(Number)
      .join('-'),
    value: yuan(rows.find(({ day }) => day === i)?.sum ?? 0),
  }))
}

/** How many of a creator's works the clock accepted in place of a person: they are paid in eggs, and this book doesn't know them. */
export const unseenWorksOf = (db: Database, memberId: number): number =>
  db.value<number>("SELECT COUNT(*) FROM unseen_work WHERE member_id = :memberId AND kind = 'announcement'", { memberId })!

/** What an event has brought, in fen, and whether that can be taken out by now. */
export function settlementOf(db: Database, event: string, now: number): { fen: number; isPending: boolean } | undefined {
  const row = db.one<CommissionRow>('SELECT * FROM commission WHERE event = :event', { event })
  return row && { fen: row.amount, isPending: row.available_at > now }
}

export interface Payout extends RowOf<typeof TABLES, 'commission_payout'> {
  account_type: 'wechat' | 'bank'
}

/** The number that the member can name when asking for it. */
export const payoutNo = ({ id, created_at }: Pick<Payout, 'id' | 'created_at'>) =>
  `C${dayText(created_at).replaceAll('-', '')}${String(id).padStart(5, '0')}`

const PAYOUT_TITLES = { wechat: '提现到微信零钱', bank: '提现到银行卡' }

/** The least that leaves at a time, in yuan. */
export const LEAST_PAYOUT = 10

/** Money that the member can still have, or that is on its way and may come back. */
function mustBePaidOut(db: Database, memberId: number, now: number): void {
  const { available, pending } = commissionOf(db, memberId, now)
  const isOnItsWay = db.has('SELECT 1 FROM commission_payout WHERE member_id = :memberId AND status = :waiting', {
    memberId,
    waiting: WITHDRAWAL.waiting,
  })
  if (available + pending >= LEAST_PAYOUT * 100 || isOnItsWay)
    refuse(ACCOUNT_REFUSED.commissionLeft, '你还有佣金没提现或没到账，先提现，到账后再注销账号')
}

export interface PayoutWish {
  memberId: number
  fen: number
  way: Payout['account_type']
}

/**
 * Money leaves the book when it is asked for: it cannot be asked for twice. `parts` says how much of it each programme had brought;
 * `payOut` in order-commission works that out.
 */
export function takeOut(db: Database, { memberId, fen, way }: PayoutWish, parts: Record<string, number>, now: number) {
  return db.transaction(() => {
    if (commissionOf(db, memberId, now).available < fen) refuse(REFUSED.eggsShort, '可提现的佣金不够了')
    const id = db.insert('commission_payout', { member_id: memberId, amount: fen, account_type: way, parts, created_at: now })
    const row = { member_id: memberId, event: `payout:${id}`, title: PAYOUT_TITLES[way], note: '', created_at: now, available_at: now }
    addRow(db, { ...row, kind: 'withdraw', amount: -fen })
    return id
  })
}

export function giveBack(db: Database, { id, member_id, amount }: Payout, reason: string, now: number): void {
  const row = { member_id, event: `payout:${id}:back`, title: '提现没有通过，已退回', note: reason, created_at: now, available_at: now }
  addRow(db, { ...row, kind: 'refund', amount })
}

/** Not always at the same time of the day. */
const ago = (now: number, days: number) => now - days * DAY - ((days * 47) % 300) * 60_000

const TABLES = `
  CREATE TABLE commission (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, event TEXT NOT NULL UNIQUE, kind TEXT NOT NULL, amount INTEGER NOT NULL,
    title TEXT NOT NULL, note TEXT NOT NULL, created_at INTEGER NOT NULL, available_at INTEGER NOT NULL);
  CREATE INDEX commission_member ON commission (member_id, created_at);
  CREATE TABLE commission_payout (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, amount INTEGER NOT NULL, account_type TEXT NOT NULL,
    parts TEXT NOT NULL DEFAULT '{}',
    status INTEGER NOT NULL DEFAULT 0, reason TEXT NOT NULL DEFAULT '', created_at INTEGER NOT NULL, ended_at INTEGER NOT NULL DEFAULT 0);
  CREATE INDEX commission_payout_member ON commission_payout (member_id, created_at);
`

export default defineFamily({
  tables: TABLES,
  personal: {
    // The books.
    commission: 'keep',
    commission_payout: 'keep',
  },
  beforeLeave: mustBePaidOut,
  renews: { commission: hasCome(), commission_payout: hasCome() },
  firstData: (now) => ({
    commission: SAMPLE_COMMISSIONS.map(({ daysAgo, ...row }) => ({
      ...row,
      created_at: ago(now, daysAgo),
      available_at: ago(now, daysAgo),
    })),
    commission_payout: SAMPLE_PAYOUTS.map(({ daysAgo, ...row }) => ({
      ...row,
      account_type: 'wechat',
      status: WITHDRAWAL.paid,
      created_at: ago(now, daysAgo),
      ended_at: ago(now, daysAgo) + 60_000,
    })),
  }),
})
