/** The member's report of a year, for the pages that show it. */
import { bodyOf } from '@/api/helpers'
import { footprintApi, type AnnualReport } from '@/api/modules/footprint'
import { getAccessToken } from '@/utils/auth'
import { serverNow } from '@/utils/server-time'
import { useRecord } from './useRecord'

export const thisYear = () => new Date(serverNow()).getFullYear()

const read = async (year: number) => bodyOf(await footprintApi.getAnnualReport(year)).report
/** Eggs alone are no year on foot: the first sign-in brings some. */
export const holdsSomething = ({ cities, km_walk, checkins, favorites, lights }: AnnualReport) =>
  [cities, km_walk, checkins, favorites, lights].some(Boolean)

/**
 * Nothing for a visitor, nor for a year before the member came. With `orLast`, a year that has only begun gives way to the last one
 * until it holds something.
 */
export const useAnnualReport = () =>
  useRecord<AnnualReport, [year: number, orLast?: boolean]>(async (year, orLast) => {
    if (!getAccessToken()) return undefined
    const report = await read(year)
    if (!orLast || year < thisYear() || (report && holdsSomething(report))) return report
    const last = await read(year - 1)
    return last && holdsSomething(last) ? last : report
  })
