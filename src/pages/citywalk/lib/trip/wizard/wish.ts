/** What a member wishes of a trip, and what the server is told of it. */
import type { TripCreateRequest, TripSpotOption, TripTraveler } from '@/api/modules/trip'
import { sayIfKnown, textsOf } from '@/utils/i18n'
import { weekdayWord } from '@/utils/say-time'
import { clockAt, clockText, dayText, parseServerTime, serverNow } from '@/utils/server-time'
import { readStorageSafe } from '@/utils/storage'
import { cityFor } from '@/stores/city/city-for'
import './texts'

export const say = textsOf('tripWizard')

/** A recommended one is kept whole, one picked by hand is not. */
export type PickedSpot = Pick<TripSpotOption, 'spot_id' | 'name' | 'kind'> & Partial<TripSpotOption>

export interface TripWish {
  city: string
  /** "2026-05-01" */
  startDate: string
  days: number
  /** "09:30"; empty for the usual hour, see `startOf` */
  startTime: string
  durationMin: number
  /** In the order in which they were chosen: the first one sets the tone. */
  travelerTypes: TripTraveler[]
  customTravelers: string[]
  prefs: string[]
  picked: PickedSpot[]
  /** The places of the route that is to be walked. */
  route: number[]
  mealPrefs: string[]
  /** In yuan, for a night. */
  hotelBudget: number | string
  roomType: string
  hotelType: TripCreateRequest['hotel_prefs']['type']
  transport: TripCreateRequest['transport']
  comfort: TripCreateRequest['comfort']
  rainMode: TripCreateRequest['rain_mode']
  /** In yuan, for all of it; 0 for no matter. */
  budget: number | string
}

export const STEPS = ['when', 'weather', 'spots', 'food', 'stay', 'ride', 'budget', 'confirm'] as const
export const LAST_STEP = STEPS.length - 1
export const MOST_DAYS = 5
/** From here on a time is that of the whole trip. */
export const A_DAY_MIN = 1440
export const USUAL_MIN = 480

export const TRAVELERS: TripTraveler[] = ['solo', 'couple', 'kids', 'elders']
export const RAIN_MODES: TripWish['rainMode'][] = ['indoor', 'keep', 'ask']
export const RIDES: TripWish['transport'][] = ['walk', 'metro', 'taxi']
export const COMFORTS: TripWish['comfort'] = ['few_transfer', 'less_walk', 'elevator']
export const HOTELS: TripWish['hotelType'][] = ['chain', 'chain_or_homestay']
// The server knows these by their Chinese names.
export const MEALS = ['本地老字号', '网红店', '清淡不辣', '可以吃辣', '早茶', '小吃']
export const ROOMS = ['标间2床', '大床房', '家庭房']
export const THEMES = ['老街', '水边', '园林', '展馆', '市集', '咖啡', '夜景', '亲子']

/** A name that the server knows, as the member reads it. */
export const wordOf = (name: string): string => sayIfKnown(`tripWords.${name}`, name)

const DAY = 24 * 3600_000
const DATES = 14
/** Written by other parts of the app, with "," between them. */
const THEMES_KEY = 'kx_prefs'

export const listIn = (text: string): string[] =>
  text
    .split(',')
    .map((part) => part.trim())
    .filter(Boolean)

export const dayAfter = (day: string, days: number): string => dayText((parseServerTime(day) ?? serverNow()) + days * DAY)

const USUAL_START = '09:30'
const HALF_HOUR = 30 * 60_000
/** Whoever plans for today and chose no hour sets out at the next half hour, once the usual one has passed. */
export function startOf({ startDate, startTime }: Pick<TripWish, 'startDate' | 'startTime'>): string {
  if (startTime || startDate !== dayText() || clockText() <= USUAL_START) return startTime || USUAL_START
  const next = Math.ceil(serverNow() / HALF_HOUR) * HALF_HOUR
  return dayText(next) === startDate ? clockText(next) : clockText()
}

const weekdayOf = (day: string) => weekdayWord(clockAt(parseServerTime(day)).weekday)
const shortDay = (day: string) => day.slice(5).split('-').map(Number).join('/')
/** "5/18 周六" */
export const dayLabel = (day: string): string => `${shortDay(day)} ${weekdayOf(day)}`

/** From the first day to the last. */
export function tripDates({ startDate, days }: Pick<TripWish, 'startDate' | 'days'>): string {
  const from = dayLabel(startDate)
  return days > 1 ? say('range', { from, to: dayLabel(dayAfter(startDate, days - 1)) }) : from
}

/** Today and the days after it. */
export const dateChoices = () =>
  Array.from({ length: DATES }, (_, index) => dayAfter(dayText(), index)).map((id) => ({ id, name: `${weekdayOf(id)} ${shortDay(id)}` }))

export const newWish = (): TripWish => ({
  city: cityFor(),
  startDate: dayAfter(dayText(), 1),
  days: 2,
  startTime: '',
  durationMin: USUAL_MIN,
  travelerTypes: ['solo'],
  customTravelers: [],
  prefs: listIn(String(readStorageSafe<unknown>(THEMES_KEY, ''))),
  picked: [],
  route: [],
  mealPrefs: ['本地老字号'],
  hotelBudget: 300,
  roomType: '标间2床',
  hotelType: 'chain_or_homestay',
  transport: 'metro',
  comfort: [],
  rainMode: 'indoor',
  budget: 0,
})

export const nightsOf = ({ days }: TripWish): number => Math.max(0, days - 1)

export const partyOf = ({ travelerTypes, customTravelers }: TripWish): string =>
  [...travelerTypes.map((type) => say(type)), ...customTravelers].join(' + ') || say('solo')

export const titleOf = (wish: TripWish): string => {
  const party = partyOf(wish)
  return say('tripTitle', { city: wish.city, days: wish.days }) + (party === say('solo') ? '' : ` · ${party}`)
}

const PEOPLE: Record<TripTraveler, number> = { solo: 1, couple: 2, kids: 3, elders: 3 }

export function requestOf(wish: TripWish): TripCreateRequest {
  const first = wish.travelerTypes[0] ?? 'solo'
  return {
    title: titleOf(wish),
    city: wish.city,
    days: wish.days,
    people: PEOPLE[first],
    traveler_type: first,
    traveler_types: [...wish.travelerTypes],
    travelers_custom: [...wish.customTravelers],
    start_date: wish.startDate,
    start_time: startOf(wish),
    duration_min: wish.durationMin,
    budget: Number(wish.budget) || 0,
    preferences: [...wish.prefs],
    rain_mode: wish.rainMode,
    transport: wish.transport,
    comfort: [...wish.comfort],
    meal_prefs: [...wish.mealPrefs],
    hotel_prefs: { budget_per_night: Number(wish.hotelBudget) || 0, room: wish.roomType, type: wish.hotelType, max_km_to_next: 2 },
    target_spots: wish.picked.map(({ spot_id }) => spot_id),
    advised_spots: wish.picked.flatMap(({ spot_id, city }) => (city && !wish.route.includes(spot_id) ? spot_id : [])),
    in_order: wish.picked.length > 0 && wish.picked.every(({ spot_id }) => wish.route.includes(spot_id)),
    source: 'pembrik_create',
  }
}
