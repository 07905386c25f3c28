/** The member's growth and experience: what was gained and lost, day by day. */
import type { ExpEntry, GrowthLog } from '@/api/modules/user'
import { numberOf, textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { dayText, parseServerTime } from '@/utils/server-time'

export interface GrowthLogEntry {
  id: number
  type: 'earn' | 'spend'
  title: string
  desc: string
  /** Without a sign. */
  value: number
  unit: string
  date: string
  /** What it came from, which chooses the picture. */
  kind: string
  /** Of its day: the line between the eggs ends here. */
  isLast?: boolean
}

function dayOf({ create_time_text, create_time }: GrowthLog): string {
  const time = parseServerTime(create_time)
  return textOf(create_time_text).slice(0, 10) || (time ? dayText(time) : t('growthPage.unknownDate'))
}

export const entryOf = (log: GrowthLog): GrowthLogEntry => ({
  id: numberOf(log.id),
  type: Number(log.growth_type) === 1 || numberOf(log.value) > 0 ? 'earn' : 'spend',
  title: textOf(log.description, log.source_text, t('growthPage.change')),
  desc: textOf(log.source_text, t('growthPage.record')),
  value: Math.abs(numberOf(log.growth_value, log.value)),
  unit: t('growthPage.unit'),
  date: dayOf(log),
  kind: textOf(log.kind),
})

/** Days and their rows keep the order in which they came. */
function byDay<Row extends { date: string }>(rows: Row[]): { date: string; rows: Row[] }[] {
  const days = new Map<string, Row[]>()
  for (const row of rows) days.set(row.date, [...(days.get(row.date) ?? []), row])
  return [...days].map(([date, rows]) => ({ date, rows }))
}

export const groupByDay = (logs: GrowthLog[]) =>
  byDay(logs.map(entryOf)).map(({ date, rows }) => ({
    date,
    rows: rows.map((row, index) => ({ ...row, isLast: index === rows.length - 1 })),
  }))

/** Nothing but a day and its time: with more words behind it a line is shown whole. */
const MOMENT = /^(\d{4}\D\d{1,2}\D\d{1,2})(?:[T\s]+(\d{1,2}:\d{2})(?::\d{2}\S*)?)?$/

/** An entry of experience tells its time in the line below its name, or what it was for: then it stands under no day. */
export const experienceByDay = (entries: ExpEntry[]) =>
  byDay(
    entries.map(({ id, type, name, title, desc, description, amount }) => {
      const line = textOf(desc, description)
      const [, date = '', time = ''] = MOMENT.exec(line) ?? []
      return {
        id,
        type: textOf(type),
        title: textOf(name, title),
        date,
        note: date ? time : line,
        amount: numberOf(amount),
      }
    }),
  )
