/** What the member looked at and did, day by day. */
import type { FootprintKind, FootprintRecord, HistoryRecord } from '@/api/modules/collections'
import { formatCount } from '@/utils/gold-eggs'
import { t } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'
import { sayDay, sayMoment } from '@/utils/say-time'
import { daysBetween, parseServerTime, serverNow } from '@/utils/server-time'

const MINUTE = 60_000
const HOUR = 60 * MINUTE

/** `date` names the day that an entry stands under, `time` says when it was. */
interface Moment {
  date: string
  time: string
}
export function whenWas(value: string, now = serverNow()): Moment {
  const at = parseServerTime(value)
  if (at === undefined) return { date: value, time: '' }
  const days = daysBetween(at, now)
  if (days > 1) return { date: t('common.daysAgo', { n: days }), time: sayDay(value, now) }
  if (days === 1) return { date: sayDay(value, now), time: sayMoment(value, now) }
  const age = Math.max(MINUTE, now - at)
  const ago = age < HOUR ? t('common.minutesAgo', { n: Math.floor(age / MINUTE) }) : t('common.hoursAgo', { n: Math.floor(age / HOUR) })
  return { date: t('common.today'), time: ago }
}

export interface DayGroup<T> {
  date: string
  entries: T[]
}
/** In the order in which the days first occur. */
export function groupByDate<T extends Moment>(entries: T[]): DayGroup<T>[] {
  const groups = new Map<string, T[]>()
  for (const entry of entries) groups.set(entry.date, [...(groups.get(entry.date) ?? []), entry])
  return [...groups].map(([date, entries]) => ({ date, entries }))
}

/** A product that was looked at; the icon stands where it has no picture. */
export interface HistoryEntry extends Moment {
  id: number
  name: string
  points: number
  cash: number
  icon: string
  image?: string
  source?: string
}
export const toHistoryEntry = ({ id, name, points, cash, image, source, viewed_at }: HistoryRecord): HistoryEntry => ({
  id,
  name,
  points,
  cash,
  icon: 'gift',
  image,
  source,
  ...whenWas(viewed_at),
})

const KINDS: Record<FootprintKind, [icon: string, color: string]> = {
  view: ['eye', '#4B3FE3'],
  exchange: ['gift', '#FF9500'],
  favorite: ['star-filled', '#F53CFF'],
  like: ['heart-filled', '#E8463A'],
  comment: ['chatbubble-filled', '#00B6F5'],
  follow: ['personadd', '#15A877'],
  complete: ['checkmarkempty', '#15A877'],
  participate: ['flag', '#FEA900'],
}

/** Something that the member did. */
export interface FootprintEntry extends Moment {
  id: number
  type: FootprintKind
  icon: string
  color: string
  title: string
  image: string
  desc?: string
  /** The page of what it was done with. */
  url: string
}
const PAGES: Record<FootprintRecord['target'], string> = {
  product: '/pages/exchange/detail?id=',
  post: '/pages/community/detail?id=',
  brand: '/pages/venue/brand/index?homepage_id=',
  task: '/pages/task/detail?id=',
}
export function toFootprint(
  { type, target, target_id, name, image, eggs = 0, created_at }: FootprintRecord,
  index: number,
): FootprintEntry {
  const [icon, color] = KINDS[type]
  return {
    id: index + 1,
    type,
    icon,
    color,
    title: `${t(`footprintsPage.did_${type}`)} ${name}`,
    image: resolveImageUrl(image),
    desc: eggs ? t(eggs < 0 ? 'footprintsPage.spent' : 'footprintsPage.earned', { n: formatCount(Math.abs(eggs)) }) : undefined,
    url: PAGES[target] + target_id,
    ...whenWas(created_at),
  }
}
