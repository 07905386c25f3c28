/** The member's report of a year, for the pages that show it. */
import { bodyOf } from '@/api/helpers'
import { footprintApi, type AnnualReport } from '@/api/modules/footprint'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { textsOf } from '@/utils/i18n'
import { serverNow } from '@/utils/server-time'

const say = textsOf('annualPage')
export const thisYear = () => new Date(serverNow()).getFullYear()

/** Nothing for a visitor, nor for a year before the member came. */
export const useAnnualReport = () =>
  useRecord<AnnualReport, [year: number]>(async (year) =>
    getAccessToken() ? bodyOf(await footprintApi.getAnnualReport(year)).report : undefined,
  )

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
    value: say(`${FACTS[key]}Unit`, { n: report[key] ?? 0 }),
  }))
