/** How the lists of the gold-egg ledger read its rows: servers name one thing in several ways. */
import type { GoldEggRecord } from '@/api/modules/points'
import { numberIn, numberOf, textIn, type Foreign } from '@/utils/fields'
import { eggsIn, momentIn, noteOf, reasonIn } from '@/subjects/eggs/ledger-row'
import { formatCount } from '@/utils/gold-eggs'
import { t, textsOf } from '@/utils/i18n'
import { monthWord, sayDay, sayMoment } from '@/utils/say-time'
import { clockAt, clockText, dayText, parseServerTime, serverNow } from '@/utils/server-time'

const say = textsOf('integralDetailPage')

export interface Movement {
  id: unknown
  title: string
  time: string
  income: boolean
  amount: string
  kind: string
  coins: boolean
}

/** What the shared card of a list says; a figure of 0 is left out. */
export const shareWords = (balance = 0, earned = 0) => ({
  title: say('shareTitle'),
  promo: balance > 0 ? say('sharePromo', { n: formatCount(balance) }) : '',
  note: earned > 0 ? say('shareNote', { n: formatCount(earned) }) : '',
})

/** Ad coins have an account of their own. */
export const isCoins = (row: Foreign<GoldEggRecord>) => /^ad(_|$)/.test(textIn(row, 'source_type'))

const signed = (amount: number, income: boolean, spent: string) => (income ? '+' : spent) + formatCount(Math.abs(amount))

export function movementOf(row: Foreign<GoldEggRecord>): Movement {
  const amount = eggsIn(row)
  const income = amount > 0
  return {
    id: row.id,
    title: reasonIn(row) || say(income ? 'fallbackEarn' : 'fallbackSpend'),
    time: noteOf(row, sayMoment(momentIn(row))),
    income,
    amount: signed(amount, income, amount < 0 ? '−' : ''),
    kind: textIn(row, 'type'),
    coins: isCoins(row),
  }
}

export const isIncome = (row: Foreign<GoldEggRecord>) => numberIn(row, 'integral', 'amount', 'change_amount') >= 0

export function recordOf(row: Foreign<GoldEggRecord>): Movement {
  const income = isIncome(row)
  const time = parseServerTime(momentOf(row))
  return {
    id: row.id,
    title: textIn(row, 'title', 'source') || reasonIn(row) || t('integralRecordsPage.fallbackTitle'),
    time: noteOf(row, time === undefined ? '' : clockText(time)),
    income,
    amount: signed(numberOf(row.integral || undefined, row.amount, row.change_amount), income, '−'),
    kind: textIn(row, 'type'),
    coins: isCoins(row),
  }
}

/** A row without a time is of today. */
const momentOf = (row: Foreign<GoldEggRecord>) => momentIn(row) || serverNow()

export interface MovementGroup {
  key: string
  title: string
  rows: Movement[]
}

function groupBy(
  rows: Foreign<GoldEggRecord>[],
  keyOf: (row: Foreign<GoldEggRecord>) => string,
  titleOf: (row: Foreign<GoldEggRecord>) => string,
  read: typeof recordOf,
) {
  const groups = new Map<string, MovementGroup>()
  for (const row of rows) {
    const key = keyOf(row)
    if (!groups.has(key)) groups.set(key, { key, title: titleOf(row), rows: [] })
    groups.get(key)!.rows.push(read(row))
  }
  return [...groups.values()]
}

function monthTitle(row: Foreign<GoldEggRecord>): string {
  const time = parseServerTime(momentIn(row))
  if (time === undefined) return momentIn(row).slice(0, 7)
  const { year, month } = clockAt(time)
  return say('month', { y: year, m: monthWord(month) })
}

export const groupByMonth = (rows: Foreign<GoldEggRecord>[]): MovementGroup[] =>
  groupBy(rows, (row) => momentIn(row).slice(0, 7), monthTitle, movementOf)

export function groupByDay(rows: Foreign<GoldEggRecord>[]): MovementGroup[] {
  const dayOf = (row: Foreign<GoldEggRecord>) => {
    const time = parseServerTime(momentOf(row))
    return time === undefined ? String(momentOf(row)) : dayText(time)
  }
  return groupBy(rows, dayOf, (row) => sayDay(momentOf(row)), recordOf)
}
