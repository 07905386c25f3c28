/**
 * Where a member was in a year, and the title that this brings. Whoever knows of visits, or of places that members keep,
 * names them:
 *
 *   defineVisits((db, { memberId, from, until }) => …)
 *   defineKeptPlaces((db, { memberId, from, until }) => …)
 *   defineWalks((db, { memberId, from, until }) => …)
 */
import type { AnnualReport, TitleDimension } from '@/api/modules/footprint'
import { normalizeCityName } from '@/subjects/walks/city-name'
import { CAME } from '../eggs/ledger'
import type { Database } from '../family'
import { memberById } from '../members/members'
import { SAMPLE_ZONES } from '../samples/places'
import { dayText, momentOf } from '../time'
import { quarterAt } from '../places/places'
import { distance } from '../places/distance'

/** `until` is the first moment that no longer belongs to it. */
export type Year = { memberId: number; from: number; until: number }

export interface Visit {
  /** A photo only says that somebody was in a city. */
  kind: 'checkin' | 'light' | 'photo'
  at: number
  city: string
  latitude: number
  longitude: number
  /** In metres, where nobody noted more than the quarter. */
  within?: number
  /** Nobody had lit this place before. */
  isFirst?: boolean | number
}

const visits: ((db: Database, year: Year) => Visit[])[] = []
export const defineVisits = (read: (db: Database, year: Year) => Visit[]) => void visits.push(read)

/** All that somebody did anywhere, the oldest first. */
export const visitsOf = (db: Database, span: Year): Visit[] =>
  visits.flatMap((read) => read(db, span)).sort((one, other) => one.at - other.at)

const keptCounts: ((db: Database, year: Year) => number)[] = []
export const defineKeptPlaces = (count: (db: Database, year: Year) => number) => void keptCounts.push(count)
export const keptPlaces = (db: Database, span: Year): number => keptCounts.reduce((sum, count) => sum + count(db, span), 0)

/** A way on foot, and when it ended. */
export interface Walk {
  at: number
  metres: number
}
const walks: ((db: Database, year: Year) => Walk[])[] = []
export const defineWalks = (read: (db: Database, year: Year) => Walk[]) => void walks.push(read)

/** Nobody walks further from one place to the next; and no way is straight. */
const LONGEST_M = 5000
const DETOUR = 1.3
export const KM_NOTE = '按同一天打卡和点亮的地点估算：每段直线最多算 5 公里，再加三成弯路；当天记录的走路和跑步更长时，按记录算'

/** Whoever says in one place that they are in its quarter, too, has walked nowhere. */
const isKnownBetter = (mark: Visit, marks: Visit[]) =>
  !!mark.within && marks.some((other) => !other.within && dayText(other.at) === dayText(mark.at) && distance(other, mark) <= mark.within!)

/** From each mark to the next one of the day. */
function guessed(all: Visit[]): Walk[] {
  const surePlaces = all.filter(({ kind }) => kind !== 'photo')
  const marks = surePlaces.filter((mark) => !isKnownBetter(mark, surePlaces))
  return marks.map((mark, index) => {
    const last = marks[index - 1]
    const isOnTheWay = last && dayText(last.at) === dayText(mark.at)
    return { at: mark.at, metres: isOnTheWay ? DETOUR * Math.min(distance(last, mark), LONGEST_M) : 0 }
  })
}

function byDay(ways: Walk[]): Map<string, number> {
  const days = new Map<string, number>()
  for (const { at, metres } of ways) days.set(dayText(at), (days.get(dayText(at)) ?? 0) + metres)
  return days
}

/** Day by day. Marks and recorded walks of one day tell of the same way: the longer one counts. */
function walkedDays(db: Database, span: Year, all: Visit[]): { day: string; metres: number }[] {
  const [guesses, records] = [byDay(guessed(all)), byDay(walks.flatMap((read) => read(db, span)))]
  const days = [...new Set([...guesses.keys(), ...records.keys()])]
  return days.map((day) => ({ day, metres: Math.max(guesses.get(day) ?? 0, records.get(day) ?? 0) }))
}
const kmOf = (days: { metres: number }[]) => Math.round(days.reduce((sum, { metres }) => sum + metres, 0) / 100) / 10

export const walked = (db: Database, span: Year, all: Visit[]): number => kmOf(walkedDays(db, span, all))

/** Of several the first. */
function longestOf(days: { day: string; metres: number }[]): AnnualReport['data']['longest_day'] {
  const [first] = [...days].sort((one, other) => other.metres - one.metres || one.day.localeCompare(other.day))
  return first && kmOf([first]) ? { day: first.day, km: kmOf([first]) } : undefined
}

const DIMENSIONS: Record<TitleDimension['key'], { label: string; full: number; points: number }> = {
  cities: { label: '城市', full: 8, points: 25 },
  km: { label: '步行距离', full: 200, points: 25 },
  favorites: { label: '收藏地点', full: 50, points: 20 },
  lights: { label: '点亮位置', full: 60, points: 20 },
  checkins: { label: '打卡次数', full: 100, points: 10 },
}

type Figures = Record<NonNullable<AnnualReport['title_of']>, number>
const UNITS: Record<keyof Figures, string> = {
  cities: '到过 {n} 座城市',
  km: '走过 {n} 公里',
  favorites: '收藏了 {n} 个地方',
  lights: '点亮了 {n} 处',
  checkins: '打卡 {n} 次',
  firstLights: '第一个点亮了 {n} 处',
}

/** The first that fits is the member's: so many of what, the title, and what it says. */
const TITLES: [of: keyof Figures, least: number, name: string, slogan: string][] = [
  ['cities', 8, '城市收藏家', '一座一座走过去，地图慢慢满了'],
  ['km', 200, '长路行者', '路长一点，看到的就多一点'],
  ['favorites', 50, '收藏家', '喜欢的地方，一个也没忘'],
  ['lights', 60, '点灯人', '你走过的街，都亮着一盏灯'],
  ['checkins', 100, '街区常客', '你一进门，老板就知道要什么'],
  ['firstLights', 5, '开路先锋', '有 {n} 处地方，是你第一个到的'],
  ['cities', 4, '候鸟', '换一座城，也很快认得路'],
  ['km', 80, '散步家', '不赶时间，走着走着就到了'],
  ['lights', 20, '夜行灯', '一路走，一路亮起来'],
  ['checkins', 20, '老街坊', '这几条街，你比地图还熟'],
  ['favorites', 10, '备忘录', '想去的地方，已经列好了'],
  ['checkins', 0, '初次见面', '故事刚刚开头，接着走吧'],
]

function titleOf(figures: Figures) {
  const [of, least, name, slogan] = TITLES.find(([key, from]) => figures[key] >= from)!
  const reached = UNITS[of].replace('{n}', String(figures[of]))
  return {
    title_name: name,
    title_slogan: slogan.replace('{n}', String(figures[of])),
    title_of: least ? of : undefined,
    title_basis: least ? `这一年${reached}，满 ${least} 就是「${name}」` : '每个人的第一个称号，多走走就会换',
  }
}

/** None for a year before the member came, or one that has not begun. */
export function annualReport(db: Database, memberId: number, year: number, now: number): AnnualReport | undefined {
  const span = { memberId, from: momentOf(`${year}-01-01`), until: momentOf(`${year + 1}-01-01`) }
  if (span.from > now || memberById(db, memberId).created_at >= span.until) return undefined

  const all = visitsOf(db, span)
  const marks = all.filter(({ kind }) => kind !== 'photo')
  const lights = marks.filter(({ kind }) => kind === 'light')
  const zones = [...new Set(marks.map(quarterAt))].filter((zone) => zone !== undefined)
  const days = walkedDays(db, span, all)
  const cities = [...new Set(all.map(({ city }) => normalizeCityName(city)))].filter(Boolean)
  const figures: Figures = {
    cities: cities.length,
    km: kmOf(days),
    favorites: keptPlaces(db, span),
    lights: lights.length,
    checkins: marks.length - lights.length,
    firstLights: lights.filter(({ isFirst }) => isFirst).length,
  }
  const keys = Object.keys(DIMENSIONS) as TitleDimension['key'][]
  const pointsOf = (key: TitleDimension['key']) => Math.round(Math.min(figures[key] / DIMENSIONS[key].full, 1) * DIMENSIONS[key].points)
  const { title_basis, ...title } = titleOf(figures)
  return {
    year,
    ...title,
    score: keys.reduce((sum, key) => sum + pointsOf(key), 0),
    cities: figures.cities,
    km_walk: figures.km,
    km_note: KM_NOTE,
    checkins: figures.checkins,
    zones: zones.length,
    favorites: figures.favorites,
    lights: figures.lights,
    first_lights: figures.firstLights,
    eggs_earned: db.value<number>(
      `SELECT COALESCE(SUM(amount), 0) FROM ledger WHERE member_id = :memberId AND ${CAME} AND created_at >= :from AND created_at < :until`,
      span,
    )!,
    data: {
      cities: cities.map((city) => ({
        city,
        zones_visited: zones.filter((zone) => zone.city === city).length,
        zones_total: SAMPLE_ZONES.filter((zone) => zone.city === city).length,
      })),
      dims: keys.map((key) => ({
        key,
        label: DIMENSIONS[key].label,
        value: figures[key],
        gate: String(DIMENSIONS[key].full),
      })),
      title_basis,
      longest_day: longestOf(days),
    },
  }
}
