/** Readings for two. */
import type { gameApi } from '@/api/modules/game'
import { coupleDescription, matchCouple } from '@/game-kit/rules/couple-match'
import { answers, defineFamily } from '../../family'
import { defineRound } from '../special-rounds'

// Records tell whose it was.
defineRound('compatibility', { settled: ({ input }) => ({ pair: input.text('pair', '', 40) }) })

export default defineFamily({
  spoken: { '/game/couple-match': 'desc' },
  routes: {
    'GET /game/couple-match': answers<typeof gameApi.getCoupleMatch>(({ input }) => {
      const match = matchCouple(input.text('name1', undefined, 40), input.text('name2', undefined, 40))
      return { ...match, desc: coupleDescription(match.score)[0] }
    }),
  },
})
