/** What the page showed last, so that it can be painted before the server has answered. */
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { isPlainObject } from '@/utils/fields'
import type { HomeActivityCard } from './activities'
import type { HomeGameCard } from './games'
import type { NewbieData, Notice, TaskCard } from './feed-rows'

export const SNAPSHOT_KEY = 'page_snapshot_v1_home'
const LIFETIME = 30 * 60 * 1000

export interface HomeLists {
  newbieData: NewbieData
  hotTasks: TaskCard[]
  highTasks: TaskCard[]
  homeNotices: Notice[]
  hotActivities: HomeActivityCard[]
  hotGames: HomeGameCard[]
}

interface HomeSnapshot {
  ts: number
  data: HomeLists
  member: string
}

const isFilled = (value: unknown) => Array.isArray(value) && value.length > 0

/** Only the parts that can be used, and only those of this member. */
export function readSnapshot(member: string): Partial<HomeLists> {
  const snapshot = readStorageSafe<Partial<HomeSnapshot>>(SNAPSHOT_KEY, {})
  const { ts, data } = isPlainObject(snapshot) ? (snapshot as Partial<HomeSnapshot>) : {}
  if (!ts || Date.now() - ts > LIFETIME || !isPlainObject(data) || (snapshot.member ?? '') !== member) return {}
  const usable = Object.entries(data).filter(([name, part]) =>
    name === 'newbieData' ? Array.isArray((part as NewbieData | undefined)?.list) : isFilled(part),
  )
  return Object.fromEntries(usable) as Partial<HomeLists>
}

export const saveSnapshot = (data: HomeLists, member: string) =>
  writeStorageSafe(SNAPSHOT_KEY, { ts: Date.now(), data, member } satisfies HomeSnapshot)
