/** The member's own year. */
import type { footprintApi } from '@/api/modules/footprint'
import { answers, defineFamily } from '../../family'
import { dayText } from '../../time'
import { annualReport } from '../annual-report'

/**
 * The fallback year is the first four characters of `dayText(now)`, so that text has to begin with
 * the year. The bounds 2000 and 2100 go along with it.
 */
export default defineFamily({
  spoken: { '/footprint/annual': 'title_name title_slogan title_basis km_note dims.label' },
  routes: {
    'GET /footprint/annual': answers<typeof footprintApi.getAnnualReport>(({ db, memberId, input, now }) => ({
      report: annualReport(db, memberId, input.integer('year', Number(dayText(now).slice(0, 4)), 2000, 2100), now),
    })),
  },
})
