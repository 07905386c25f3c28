/** The member's growth as a timeline: what was gained and lost, day by day. */
import type { GrowthLog } from '@/api/modules/user'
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
  /** Of its day: the line between the dots ends here. */
  isLast?: boolean
}

export interface GrowthDay {
  date: string
  rows: GrowthLogEntry[]
}

function dayOf({ create_time_text, create_time }: GrowthLog): string {
  const time = parseServerTime(create_time)
  return textOf(create_time_text).slice(0, 10) || (time ? dayText(time) : t('growthPage.unknownDate'))
}

export const entryOf = (log: GrowthLog): GrowthLogEntry => ({
  id: numberOf(log.id),
  type: log.growth_type === 1 || numberOf(log.value) > 0 ? 'earn' : 'spend',
  title: textOf(log.description, log.source_text, t('growthPage.change')),
  desc: textOf(log.source_text, t('growthPage.record')),
  value: Math.abs(numberOf(log.growth_value, log.value)),
  unit: t('growthPage.unit'),
  date: dayOf(log),
})

/** Days and their rows keep the order in which they came. */
export function groupByDay(logs: GrowthLog[]): GrowthDay[] {
  const days = new Map<string, GrowthLogEntry[]>()
  for (const entry of logs.map(entryOf)) days.set(entry.date, [...(days.get(entry.date) ?? []), entry])
  return [...days].map(([date, rows]) => ({ date, rows: rows.map((row, index) => ({ ...row, isLast: index === rows.length - 1 })) }))
}
