/** The member's own year, and how it stands beside a friend's. */
import type { footprintApi } from '@/api/modules/footprint'
import { answers, defineFamily } from '../../family'
import { dayText } from '../../time'
import { compareYears, pkHistory } from '../annual-pk'
import { annualReport } from '../annual-report'

export default defineFamily({
  spoken: {
    '/footprint/annual': 'title_name title_slogan title_basis km_note dims.label',
    '/footprint/annual/pk': 'my_title their_title items.label reward_note',
  },
  routes: {
    'GET /footprint/annual': answers<typeof footprintApi.getAnnualReport>(({ db, memberId, input, now }) => ({
      report: annualReport(db, memberId, input.integer('year', Number(dayText(now).slice(0, 4)), 2000, 2100), now),
    })),
    'POST /footprint/annual/pk': answers<typeof footprintApi.startPk>(
      ({ db, memberId, input, now }) =>
        compareYears(db, memberId, input.id('friend_id'), input.integer('year', Number(dayText(now).slice(0, 4)) - 1, 2000, 2100), now) ??
        {},
    ),
    'GET /footprint/annual/pk/history': answers<typeof footprintApi.getPkHistory>(({ db, memberId, now }) => pkHistory(db, memberId, now)),
  },
})
