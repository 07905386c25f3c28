/** Where a session at a table or in a room stands, and how long it took. */
import { SESSION } from '@/api/codes/venue'
import type { VenueOrderRecord } from '@/api/modules/venue'
import { t } from '@/utils/i18n'
import { parseServerTime } from '@/utils/server-time'

export const OPEN = SESSION.open

/** Ended, and the money has not come yet. */
export const isOwed = ({ order_status, end_time }: Pick<VenueOrderRecord, 'order_status' | 'end_time'>) =>
  order_status === OPEN && !!end_time
export const isRunning = ({ order_status, end_time }: Pick<VenueOrderRecord, 'order_status' | 'end_time'>) =>
  order_status === OPEN && !end_time

/** 61 minutes are an hour and a minute, 60 an hour. `page` has the words. */
export function durationText(page: 'venueCompletePage' | 'venueOrderDetailPage' | 'venueOrdersPage', minutes: number): string {
  const [h, m] = [Math.floor(minutes / 60), minutes % 60]
  return t(`${page}.duration${h && m ? 'HM' : h ? 'H' : 'M'}`, { h, m })
}

/** "01:00:00" an hour after the start, on any phone. Without a start that can be read it counts from when the page was opened. */
export function clockSince(start: string, now: number, opened = now): string {
  const seconds = Math.max(0, Math.floor((now - (parseServerTime(start) ?? opened)) / 1000))
  return [Math.floor(seconds / 3600), Math.floor((seconds % 3600) / 60), seconds % 60]
    .map((part) => String(part).padStart(2, '0'))
    .join(':')
}
