/** Records of past sign-ins, month by month, newest first. */
import type { SigninHistoryRecord } from '@/api/modules/signin'
import { parseServerTime, momentText } from '@/utils/server-time'
import { partsOf } from './dates'

export type HistoryRow = SigninHistoryRecord & { signTime?: string; points_earned?: number; integral?: number }
export interface MonthGroup {
  key: string
  y: number
  m: number
  rows: HistoryRow[]
}

export function groupByMonth(rows: HistoryRow[]): MonthGroup[] {
  const groups = new Map<string, MonthGroup>()
  for (const row of rows) {
    const key = row.date.slice(0, 7)
    const { y, m } = partsOf(key)
    const group = groups.get(key) ?? { key, y, m, rows: [] }
    group.rows.push(row)
    groups.set(key, group)
  }
  return [...groups.values()].sort((a, b) => b.key.localeCompare(a.key))
}

/** Hours and minutes. */
export function timeOf({ signTime, sign_time }: HistoryRow): string {
  const moment = signTime || sign_time || ''
  return (parseServerTime(moment) === undefined ? moment : momentText(moment)).slice(11, 16)
}
