/** The idle duck as it is kept on the device. */
import { numberIn, recordOf, textIn, type PlainRecord } from '@/utils/fields'
import { readSave, writeSave } from '@/game-kit/save'
import { dayText } from '@/utils/server-time'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { IDLE_ACHIEVEMENTS, IDLE_ASSISTANTS, IDLE_DAILY_TASKS, IDLE_DUCK_RULES } from './tables'

const SAVE_KEY = 'idle_duck:save:v1'
const SEEN_KEY = 'idle_duck:last_seen:v1'

const newDaily = () => ({ points_earned: 0, claims: 0, upgrades: 0, unlocks: 0, idle_seconds: 0, tasks_claimed: [] as string[] })

/** What was reached since the duck last began at level 1. */
const newTotals = () => ({ seconds: 0, eggs_claimed: 0, claims: 0, upgrades: 0, unlocks: 0, tasks: 0, awards: 0, offline_credit: 0 })
export type SessionTotal = keyof ReturnType<typeof newTotals>
export const createIdleSessionRecord = (ms: number) => ({ started_at_ms: ms, ...newTotals() })
/** How much of it the server has been told already, with the score that it was worth. */
export const nothingSettled = () => ({ score: 0, ...newTotals() })

export const createIdleSave = (ms: number) => ({
  version: 1,
  day_key: dayText(ms),
  level: 1,
  /** Laid, and not yet claimed or spent. */
  pending_eggs: 0,
  assistants: [] as string[],
  paused: false,
  daily: newDaily(),
  lifetime: {
    eggs: 0,
    eggs_spent: 0,
    eggs_claimed: 0,
    points: 0,
    claims: 0,
    upgrades: 0,
    unlocks: 0,
    seconds: 0,
    offline_credit: 0,
    best_score: 0,
  },
  achievements: [] as string[],
  session: createIdleSessionRecord(ms),
  settled: nothingSettled(),
  last_seen_ms: ms,
})
export type IdleDuckSave = ReturnType<typeof createIdleSave>

const WITH_PARTS = ['idle_seconds', 'eggs', 'seconds', 'offline_credit', 'eggs_claimed', 'eggs_spent']

/** Takes over each number of a record that it knows. */
function numbersFrom<T extends object>(fresh: T, stored: unknown): T {
  const record: PlainRecord = recordOf(stored)
  const entries = Object.entries(fresh).map(([name, value]: [string, unknown]) => {
    if (typeof value !== 'number' || record[name] === undefined) return [name, value]
    const number = Math.max(0, numberIn(record, name))
    return [name, WITH_PARTS.includes(name) ? number : Math.floor(number)]
  })
  return Object.fromEntries(entries) as T
}

/** The ids of a table that a stored list holds, in the order of the table. */
const idsFrom = (table: readonly { id: string }[], stored: unknown): string[] =>
  table.map(({ id }) => id).filter((id) => Array.isArray(stored) && stored.includes(id))

/** `ms` may be wrong until the server has named the time: what belongs to a day ends by `beginIdleDay`. */
export function cleanIdleSave(raw: PlainRecord, ms: number): IdleDuckSave {
  const fresh = createIdleSave(ms)
  const daily: PlainRecord = recordOf(raw.daily)
  return {
    ...fresh,
    day_key: textIn(raw, 'day_key') || fresh.day_key,
    level: Math.min(IDLE_DUCK_RULES.maxLevel, Math.max(1, Math.floor(numberIn(raw, 'level')))),
    pending_eggs: Math.max(0, numberIn(raw, 'pending_eggs')),
    assistants: idsFrom(IDLE_ASSISTANTS, raw.assistants),
    daily: { ...numbersFrom(fresh.daily, daily), tasks_claimed: idsFrom(IDLE_DAILY_TASKS, daily.tasks_claimed) },
    lifetime: numbersFrom(fresh.lifetime, raw.lifetime),
    achievements: idsFrom(IDLE_ACHIEVEMENTS, raw.achievements),
    session: numbersFrom(fresh.session, raw.session),
    settled: numbersFrom(fresh.settled, raw.settled),
    last_seen_ms: raw.last_seen_ms === undefined ? ms : Math.max(0, numberIn(raw, 'last_seen_ms')),
  }
}

/** A new day begins only when the page is opened. */
export function beginIdleDay(save: IdleDuckSave, ms: number): void {
  if (save.day_key === dayText(ms)) return
  save.day_key = dayText(ms)
  save.daily = newDaily()
}

export function loadIdleSave(ms: number): IdleDuckSave {
  const save = readSave(SAVE_KEY, (raw) => cleanIdleSave(raw, ms))
  const seen = Number(readStorageSafe<unknown>(SEEN_KEY, 0))
  if (Number.isFinite(seen)) save.last_seen_ms = Math.max(save.last_seen_ms, seen)
  return save
}

export function saveIdleState(save: IdleDuckSave, ms: number): void {
  save.last_seen_ms = ms
  writeSave(SAVE_KEY, save)
  writeStorageSafe(SEEN_KEY, ms)
}
