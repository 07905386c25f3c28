/** The small figures of a year, for its page and its picture. */
import type { AnnualReport } from '@/api/modules/footprint'
import { textsOf } from '@/utils/i18n'

const say = textsOf('annualPage')

const FACTS = {
  zones: 'zones',
  favorites: 'favorites',
  lights: 'lights',
  first_lights: 'firstLights',
  eggs_earned: 'eggs',
} as const

/** What the year held besides its three large figures. */
export const factsOf = (report: AnnualReport) =>
  (Object.keys(FACTS) as (keyof typeof FACTS)[]).map((key) => ({
    key,
    label: say(FACTS[key]),
    value: say(`${FACTS[key]}Unit`, { n: report[key] }),
  }))
