/** All that goes on at one brand, in one list. */
import type { brandApi } from '@/api/modules/brand'
import { brandActivities } from '../brand-activities'
import { namedBrand } from '../brands'
import { answers, defineFamily, pageFrom } from '../../family'

export default defineFamily({
  spoken: { '/brand-activity': 'type_name price_text extra_text time_text status_text participant_text' },
  routes: {
    'GET /brand-activity/list': answers<typeof brandApi.getBrandActivities>((call) => {
      const all = brandActivities(call.db, namedBrand(call).id, call.now, call.visitorId)
      return pageFrom(
        all.filter(({ status_key }) => status_key !== 'ended'),
        call.input.page(),
      )
    }),
    'GET /brand-activity/feed': answers<typeof brandApi.getBrandActivityFeed>((call) => {
      const { db, input, now } = call
      const all = brandActivities(db, namedBrand(call).id, now, call.visitorId)
      const type = input.text('type', 'all')
      const found = all.filter((activity) => type === 'all' || activity.type === type)
      const wish = input.page()
      const counts: Record<string, number> = { all: all.length }
      for (const activity of all) counts[activity.type] = (counts[activity.type] ?? 0) + 1
      return { ...pageFrom(found, wish), counts }
    }),
  },
})
