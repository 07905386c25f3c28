/** What members may publish at the moment. */
import { defineFamily } from '../family'

export default defineFamily({
  routes: {
    'GET /ugc/config': () => ({ ugc_enabled: 1, community: 1, task_comment: 1, exchange_review: 1, trial_review: 1, notice: '' }),
  },
})
