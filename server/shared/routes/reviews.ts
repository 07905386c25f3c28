/** Whoever decides about what members hand in, played by hand. */
import { REFUSED } from '@/api/codes'
import { reviews } from '../reviews'
import { defineFamily, devOnly, refuse } from '../../family'

export default defineFamily({
  siteRoutes: {
    'POST /dev/review': devOnly(({ db, input, now }) => {
      const review = input.pick('kind', reviews) ?? refuse(REFUSED.badRequest, '参数不正确：kind')
      review(db, input.id(), input.flag('approve'), input.text('reason', '', 200), now)
    }),
  },
})
