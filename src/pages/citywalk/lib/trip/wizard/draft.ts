/** What was filled in waits on the device while a visitor logs in. */
import { normalizeCityName } from '@/subjects/walks/city-name'
import { registerStorageKeys } from '@/utils/diagnostics/storage'
import { recordOf } from '@/utils/fields'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { HOTELS, LAST_STEP, MOST_DAYS, RAIN_MODES, RIDES, type TripWish } from './wish'

const TRIP_CREATE_DRAFT_KEY = 'trip_create_draft'
const GOOD_FOR_MS = 30 * 60_000

registerStorageKeys({ keep: [TRIP_CREATE_DRAFT_KEY] })

/** What was asked of the server already, and by which key it knows that: the same wish makes no second plan. */
export interface SentWish {
  wish: string
  key: string
}
interface TripCreateDraft extends TripWish {
  savedAt: number
  step: number
  sent: SentWish
}

export const keepDraft = (wish: TripWish, step: number, sent: SentWish) =>
  void writeStorageSafe(TRIP_CREATE_DRAFT_KEY, JSON.stringify({ savedAt: Date.now(), step, ...wish, sent }))
export const dropDraft = (): void => removeStorageSafe(TRIP_CREATE_DRAFT_KEY)

const isText = (value: unknown) => !!value && typeof value === 'string'
const isList = (value: unknown) => Array.isArray(value)
const isFullList = (value: unknown) => Array.isArray(value) && value.length > 0
const among = (choices: readonly string[]) => (value: unknown) => choices.includes(String(value))
const atLeast = (least: number) => (value: unknown) => isText(String(value ?? '')) && Number(value) >= least

/** Storage may hold what an older version wrote. */
const USABLE: Record<keyof TripWish, (value: unknown) => boolean> = {
  city: (value) => !!normalizeCityName(value),
  startDate: isText,
  days: atLeast(1),
  startTime: isText,
  durationMin: atLeast(30),
  travelerTypes: isFullList,
  customTravelers: isList,
  prefs: isList,
  picked: isList,
  route: isList,
  mealPrefs: isFullList,
  hotelBudget: atLeast(1),
  roomType: isText,
  hotelType: among(HOTELS),
  transport: among(RIDES),
  comfort: isList,
  rainMode: among(RAIN_MODES),
  budget: atLeast(0),
}

/** Fills in what was kept lately, and answers at which step and with what sent before; undefined where there is nothing. */
export function resumeDraft(wish: TripWish): { step: number; sent?: SentWish } | undefined {
  const draft = recordOf(readStorageSafe<unknown>(TRIP_CREATE_DRAFT_KEY, '')) as Partial<TripCreateDraft>
  if (!draft.savedAt || Date.now() - draft.savedAt > GOOD_FOR_MS) return undefined
  const usableFields = Object.entries(USABLE).filter(([name, isUsable]) => isUsable(draft[name as keyof TripWish]))
  Object.assign(wish, Object.fromEntries(usableFields.map(([name]) => [name, draft[name as keyof TripWish]])))
  wish.city = normalizeCityName(wish.city)
  wish.days = Math.min(MOST_DAYS, Math.floor(wish.days))
  const step = Math.floor(Number(draft.step)) || LAST_STEP
  return { step: Math.min(LAST_STEP, Math.max(1, step)), sent: draft.sent }
}
