/** Whoever decides about creators and their work, played by hand. */
import { reviews } from '../daren-reviews'
import { defineFamily, devOnly, refuse } from '../../family'

export default defineFamily({
  siteRoutes: {
    'POST /dev/daren/review': devOnly(({ db, input, now }) => {
      const review = input.pick('kind', reviews) ?? refuse(400, '参数不正确：kind')
      review(db, input.id(), input.flag('approve'), input.text('reason', '', 100), now)
    }),
  },
})
