/** How a task of the square stands, and when it runs. */
import type { SquareTaskRecord } from '@/api/modules/square'
import { parseServerTime, serverNow } from '@/utils/server-time'
import { textOf } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { sayDay } from '@/utils/say-time'

/** A day of zeros means that there is none. */
const dayOf = (time: unknown) => (textOf(time).startsWith('0000-00-00') ? '' : sayDay(time))

/**
 * A status that is not listed here, or is missing, reads as available in `taskStatus`.
 */
const STATUS: Record<number, { text: TextKey; look: string }> = {
  3: { text: 'squareTaskDetailPage.statusProgress', look: 'is-info' },
  4: { text: 'squareTaskDetailPage.statusPaused', look: 'is-warn' },
}

/**
 * The end is looked at before the status, so a paused task past its end reads as ended. An end
 * that cannot be read counts as `now`, which is not before itself, and the status decides.
 */
export const taskStatus = (task: Partial<SquareTaskRecord>, now = serverNow()) =>
  (parseServerTime(task.end_time) ?? now) < now
    ? ({ text: 'squareTaskDetailPage.statusEnded', look: '' } as const)
    : (STATUS[Number(task.status)] ?? ({ text: 'squareTaskDetailPage.statusAvailable', look: 'is-good' } as const))

export function taskPeriod({ start_time, end_time }: Partial<SquareTaskRecord>): string {
  const [start, end] = [dayOf(start_time), dayOf(end_time)]
  // `trim` takes away the blank beside a missing day, so an end alone gives "- day".
  return start || end ? `${start} - ${end}`.trim() : t('squareTaskDetailPage.periodUnlimited')
}
