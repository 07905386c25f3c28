/** What follows from a wish: notes for who comes along, what to pack, and what it may cost. */
import type { KeyPart } from '@/utils/i18n'
import type { TripTraveler } from '@/api/modules/trip'
import type { ForecastDay } from './forecast'
import { nightsOf, say, type TripWish } from './wish'

/**
 * Notes come in this order, whatever order the types were chosen in; a type that is not listed
 * gets no note.
 */
const NOTED: TripTraveler[] = ['kids', 'elders', 'couple', 'solo']

/**
 * Names the member typed share one note after the others. The note on pace stands in where there
 * would be none, so the list is not empty.
 */
export function travelerNotes({ travelerTypes, customTravelers }: TripWish): string[] {
  const notes = NOTED.filter((type) => travelerTypes.includes(type)).map((type) => say(`${type}Note`))
  if (customTravelers.length) notes.push(say('customNote', { names: customTravelers.join('、') }))
  return notes.length ? notes : [say('paceNote')]
}

/** Elders count as one here, and as three where the trip is laid out. */
export const headsOf = ({ travelerTypes, customTravelers }: TripWish): number =>
  travelerTypes.includes('kids') ? 3 : travelerTypes.includes('couple') || customTravelers.length ? 2 : 1

export interface Thing {
  name: string
  reason: string
}

/**
 * At most one umbrella goes in: for a wet day with its forecast as the reason, otherwise for a
 * picked place that is not marked as indoor, which includes places where that is unknown.
 */
export function packingOf(wish: TripWish, wet?: ForecastDay): Thing[] {
  const { days, picked, travelerTypes } = wish
  const thing = (key: KeyPart<'tripWizard', '', 'Why'>, reason = say(`${key}Why`, { days })) => ({ name: say(key), reason })
  return [
    thing('phone'),
    ...(wet ? [thing('umbrella', say('rainOn', { day: wet.label, weather: wet.text }))] : []),
    ...(!wet && picked.some(({ indoor }) => !indoor) ? [thing('umbrella')] : []),
    ...(travelerTypes.includes('kids') ? [thing('stroller')] : []),
    ...(travelerTypes.includes('elders') ? [thing('medicine')] : []),
    thing('water'),
    ...(days > 1 ? [thing('offline')] : []),
  ]
}

const MEAL = 80
const RIDE = 8

/** In yuan. */
export function estimateOf(wish: TripWish) {
  const heads = headsOf(wish)
  const meals = Math.max(2, 2 * wish.days)
  const food = MEAL * heads * meals
  // The floor of 16 yuan holds where nothing is picked. With kids, two days, four places and one
  // night at 300: 3 heads, 4 meals, food 960, rides 96, hotel 300, so 1356 in total and 452 each.
  const rides = Math.max(2 * RIDE, RIDE * wish.picked.length * heads)
  const nights = nightsOf(wish)
  const hotel = nights * (Number(wish.hotelBudget) || 0)
  const total = food + rides + hotel
  return { heads, meals, food, rides, nights, hotel, total, each: Math.round(total / heads) }
}
