/** The member's report of a year, for the pages that show it. */
import { orMissing } from '@/api/helpers'
import { footprintApi, type AnnualReport } from '@/api/modules/footprint'
import { getAccessToken } from '@/utils/auth'
import { isPlainObject, numberOf, recordOf } from '@/utils/fields'
import { clockAt } from '@/utils/server-time'
import { useRecord } from './useRecord'

export const thisYear = () => clockAt().year

/** Under `report`, or the answer itself; either may lie under one more `data`, which a report has inside, too. */
export function reportIn(answer: unknown): AnnualReport | undefined {
  const { report, title_name, score, data, dims } = recordOf(answer) as Partial<AnnualReport & { report: AnnualReport; dims: unknown }>
  if (isPlainObject(report)) return report
  if (title_name || score !== undefined) return answer as AnnualReport
  // Of a year without a title only the details may be there.
  if (Array.isArray(dims)) return { data: answer } as AnnualReport
  if (Array.isArray(data?.dims)) return answer as AnnualReport
  return isPlainObject(data) ? reportIn(data) : undefined
}
async function read(year: number): Promise<AnnualReport | undefined> {
  const report = reportIn(await orMissing(footprintApi.getAnnualReport(year)))
  // Two years may be asked for, and a report doesn't always say which one it is.
  return report && { ...report, year: report.year ?? year }
}
/** Eggs alone are no year on foot: the first sign-in brings some. */
export const holdsSomething = ({ cities, km_walk, checkins, favorites, lights }: AnnualReport) =>
  [cities, km_walk, checkins, favorites, lights].some((figure) => numberOf(figure))

/**
 * Nothing for a visitor, nor for a year before the member came. With `orLast`, a year that has only begun gives way to the last one:
 * all January, and until it holds something.
 */
export const useAnnualReport = () =>
  useRecord<AnnualReport, [year: number, orLast?: boolean]>(async (year, orLast) => {
    if (!getAccessToken()) return undefined
    const report = await read(year)
    if (!orLast || year < thisYear() || (clockAt().month > 1 && report && holdsSomething(report))) return report
    const last = await read(year - 1).catch((error: unknown) => {
      if (!report) throw error
      return undefined
    })
    return last && holdsSomething(last) ? last : report
  })
