/** What a wish says of each part of a trip, in a few words, and on which step it can be changed. */
import { t } from '@/utils/i18n'
import { yuanText } from '@/utils/money'
import { packingOf } from './advice'
import type { ForecastDay } from './forecast'
import { nightsOf, partyOf, say, STEPS, wordOf, type TripWish } from './wish'

export type WishPart = 'party' | 'spots' | 'ride' | 'food' | 'weather' | 'stay' | 'budget' | 'packing'

/**
 * Gives an empty string for an empty list, on which the callers' fallbacks rely.
 */
const rowOf = (names: string[]) => names.join(t('parts.and'))
/**
 * Empty parts drop out, so a ride without any comfort chosen ends without a stray dot.
 */
const listOf = (names: string[]) => names.filter(Boolean).join(' · ')
/**
 * Steps are named here and turned into numbers in toldOf, so they follow the order of STEPS.
 * Packing has no step of its own and leads to the budget.
 */
const PARTS: Record<WishPart, { icon: string; step: (typeof STEPS)[number]; tell: (wish: TripWish, wet?: ForecastDay) => string }> = {
  party: { icon: 'person', step: 'when', tell: partyOf },
  spots: { icon: 'location', step: 'spots', tell: ({ picked }) => rowOf(picked.map(({ name }) => name)) || say('bestOnes') },
  ride: {
    icon: 'train',
    step: 'ride',
    tell: ({ transport, comfort }) => listOf([say(transport), rowOf(comfort.map((choice) => say(choice)))]),
  },
  food: { icon: 'bowl', step: 'food', tell: ({ mealPrefs }) => rowOf(mealPrefs.map(wordOf)) || '—' },
  weather: {
    icon: 'rain',
    step: 'weather',
    tell: ({ rainMode }) => say(rainMode),
  },
  stay: {
    icon: 'bed',
    step: 'stay',
    tell: (wish) => {
      const nights = nightsOf(wish)
      // Without a night, price, room and kind of hotel would mean nothing, so they are left out.
      if (!nights) return say('noNights')
      return listOf([
        say('nightCount', { n: nights }),
        say('aNight', { n: Number(wish.hotelBudget) || 0 }),
        wordOf(wish.roomType),
        say(wish.hotelType),
      ])
    },
  },
  budget: { icon: 'wallet', step: 'budget', tell: ({ budget }) => (Number(budget) ? yuanText(budget) : say('noBudget')) },
  packing: {
    icon: 'briefcase',
    step: 'budget',
    // The one part that looks at the wet day: it decides whether and why an umbrella is packed.
    tell: (wish, wet) => rowOf(packingOf(wish, wet).map(({ name }) => name)),
  },
}

/**
 * Keeps the order of the parts asked for. The step counts from 0, as the wizard's own does.
 */
export const toldOf = (wish: TripWish, parts: WishPart[], wet?: ForecastDay) =>
  parts.map((part) => ({
    part,
    icon: PARTS[part].icon,
    step: STEPS.indexOf(PARTS[part].step),
    name: say(`${part}Told`),
    text: PARTS[part].tell(wish, wet),
  }))
