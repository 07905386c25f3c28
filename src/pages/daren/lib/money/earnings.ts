/** How the earnings page reads its answer, which comes as a page of records or as statistics. */
import { darenApi, type EarningsSummary, type TrendPoint, type EarningsRecord, type CreatorEarnings } from '@/api/modules/daren'
import type { Id } from '@/api/types'
import { figureIn, isPlainObject, numberIn, presentIn, textIn, textOf, type PlainRecord, type Foreign, rowsOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { hushFailure } from '@/utils/request/failure-words'
import { clockAt, daysBetween, parseServerTime, serverNow } from '@/utils/server-time'
import { keysOf } from '@/utils/tables'
import { speaksOfWithdrawing } from './commission'

export interface Earning {
  id: Id
  type: string
  title: string
  desc: string
  /** In yuan; below 0 for what was taken out. */
  amount: number
  time: string
  status: string
}

const say = textsOf('darenEarningsPage')

const rateOf = (row: PlainRecord) => {
  const rate = figureIn(row, 'commission_rate')
  return rate === undefined ? '' : say('rate', { n: rate })
}

/** Statistics name the released sum "settled", and what still waits "available". */
function pageOf(stats: PlainRecord): Foreign<CreatorEarnings> {
  const settled = figureIn(stats, 'settled_commission')
  return {
    summary: {
      total: figureIn(stats, 'total_commission'),
      pending: figureIn(stats, 'available_commission'),
      available: settled,
      settled,
      withdrawn: figureIn(stats, 'withdrawn_commission'),
      withdraw_enabled: stats.withdraw_enabled === true,
    },
    list: [
      ...rowsOf(stats.commission_details).map((row) => ({
        id: `c-${row.id}`,
        type: 'task',
        title: say('commissionIncome'),
        desc: row.order_id ? say('order', { id: row.order_id }) : rateOf(row),
        amount: numberIn(row, 'commission_amount'),
        time: textIn(row, 'settled_at', 'created_at'),
        status: String(row.status) === '0' ? 'pending' : 'settled',
      })),
      ...rowsOf(stats.withdraw_history).map((row) => ({
        id: `w-${row.id}`,
        type: 'other',
        title: say('withdrawNow'),
        desc: textIn(row, 'status_text'),
        amount: -Math.abs(numberIn(row, 'amount')),
        time: textIn(row, 'transfer_time', 'created_at'),
        status: String(row.status) === '3' ? 'settled' : 'pending',
      })),
    ],
    pagination: { last_page: 1 },
  }
}

/** The page of records inside an answer. */
export function earningsPage(answer: unknown): Foreign<CreatorEarnings> {
  const body = [(answer as { data?: unknown } | null)?.data, answer].find(isPlainObject) ?? {}
  return isPlainObject(body.stats) ? pageOf(body.stats) : body
}

export const earningOf = (row: Foreign<EarningsRecord>): Earning => ({
  id: row.id as Id,
  type: textIn(row, 'type') || 'other',
  title: textIn(row, 'title', 'description') || say('commissionIncome'),
  desc: textIn(row, 'desc', 'source', 'remark'),
  amount: numberIn(row, 'amount'),
  time: textIn(row, 'created_at', 'time'),
  status: textIn(row, 'status') || 'settled',
})

/** Undefined where the answer says nothing about withdrawals. */
export function isWithdrawalOpen({ summary, withdraw_enabled }: Foreign<CreatorEarnings>): boolean | undefined {
  const toldSwitch = presentIn(
    { own: isPlainObject(summary) ? summary.withdraw_enabled : undefined, withdraw_enabled },
    'own',
    'withdraw_enabled',
  )
  return toldSwitch === undefined ? undefined : toldSwitch === true
}

export const summaryOf = (summary: Foreign<EarningsSummary>) => ({
  total: figureIn(summary, 'total'),
  pending: figureIn(summary, 'pending'),
  available: figureIn(summary, 'available'),
  settled: figureIn(summary, 'settled'),
  withdrawn: figureIn(summary, 'withdrawn'),
})

/** What came in on each of the last days, today last, counted from the records; money that left does not count. */
export function buildDailyTrend(records: Pick<Earning, 'time' | 'amount'>[], days: number, now = serverNow()): TrendPoint[] {
  const points = Array.from({ length: days }, (_, i) => {
    const { month, day } = clockAt(now - (days - 1 - i) * 24 * 3600_000)
    return { label: `${month}-${day}`, value: 0 }
  })
  for (const { time, amount } of records) {
    const at = parseServerTime(time)
    const point = at === undefined ? undefined : points[days - 1 - daysBetween(at, now)]
    // In whole fen: sums of fractions end in long tails.
    if (point && amount > 0) point.value = Math.round((point.value + amount) * 100) / 100
  }
  return points
}

/** For figures that come without their days; nothing where these fail too. */
async function readLatest(): Promise<Foreign<CreatorEarnings> | undefined> {
  try {
    return earningsPage(await darenApi.getDarenEarnings({ page: 1, per_page: 100 }))
  } catch {
    hushFailure()
    return undefined
  }
}
export async function earnedDays(days: 7 | 30): Promise<TrendPoint[] | undefined> {
  const body = await readLatest()
  const points = days === 7 ? body?.week_trend : body?.month_trend
  return Array.isArray(points) ? (points as TrendPoint[]) : body && buildDailyTrend(rowsOf(body.list).map(earningOf), days)
}

/** In yuan, since Monday. */
export async function earnedThisWeek(now = serverNow()): Promise<number | undefined> {
  const body = await readLatest()
  if (!body) return undefined
  const days = buildDailyTrend(rowsOf(body.list).map(earningOf), ((clockAt(now).weekday + 6) % 7) + 1, now)
  return Math.round(days.reduce((sum, { value }) => sum + value, 0) * 100) / 100
}

/** As with commission: while withdrawals are closed, nothing speaks of them. */
export const mayShowEarning = ({ title, desc, status, type }: Earning, isOpen: boolean) =>
  isOpen || !speaksOfWithdrawing(title, desc, status, type)

const STATES = { pending: 'is-warn', processing: 'is-warn', settled: '', failed: 'is-bad' } as const
export function stateOf(status: string) {
  const knownState = keysOf(STATES).find((state) => state === status)
  return knownState ? { name: say(knownState), tone: STATES[knownState] } : { name: textOf(status), tone: '' }
}

const ICONS: Record<string, string> = { task: 'list', promote: 'paperplane-filled', other: 'gift-filled' }
/** What left is no gift. */
export const iconOf = ({ type, amount }: Earning): string => (amount < 0 ? undefined : ICONS[type]) ?? 'wallet-filled'
